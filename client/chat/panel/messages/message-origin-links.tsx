/*
 * Draws up to two small icons for a message: one for the source it was sent from, one for its
 * counterpart in an external system. Both go through the same inner component, which resolves the
 * raw address and shows either a link or the bare icon under the same label. What differs between
 * sources is worked out beforehand as a label and an icon, so the inner component knows nothing of
 * source types.
 */
import type { ReactNode } from "react";
import type { ExternalRef } from "@/api/types";
import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { env } from "@/shared/env/page-env";

/** From where a message was sent into the chat. */
export interface MessageSource {
  readonly type?: string;
  readonly url?: string | null;
  readonly label?: string | null;
}

interface Origin {
  readonly label: string;
  readonly icon: ReactNode;
}

interface MessageOriginLinksProps {
  readonly externalRef: Partial<ExternalRef> | null | undefined;
  readonly source: MessageSource | null | undefined;
}

/** Links to the place from which a message came, and to where it stands in other systems. */
export function MessageOriginLinks({ externalRef, source }: MessageOriginLinksProps) {
  return (
    <>
      {source && (
        <MessageOriginLink
          analyticsId="chat-message-source-origin"
          origin={describeMessageSource(source)}
          url={source.url}
        />
      )}
      {externalRef && (
        <MessageOriginLink
          analyticsId="chat-message-external-origin"
          origin={{ label: "View original message", icon: <Icon name="IconArrowUpRight" size={14} /> }}
          url={externalRef.url}
        />
      )}
    </>
  );
}

/**
 * The type is a free string, so an absent or unfamiliar one gets the neutral globe of the default
 * case. Where the wording depends on `url`, an empty string counts as no address, just like null.
 */
export function describeMessageSource({ type, url, label }: MessageSource): Origin {
  switch (type) {
    case "action_item":
      return {
        label: url ? "View message in Korvel" : "From Korvel",
        icon: <LogoMark className="size-3.5" />,
      };
    case "agent":
      // Uses `||` and not `??`, so that an empty label falls back too: "Nightly report" gives
      // "Sent via Nightly report", while "" and null both give "Sent via automation".
      return {
        label: `Sent via ${label || "automation"}`,
        icon: <Icon name="IconPlayCircle" size={14} />,
      };
    default:
      return {
        label: url ? "View message source" : "Message source",
        icon: <Icon name="IconGlobus" size={14} />,
      };
  }
}

interface MessageOriginLinkProps {
  readonly analyticsId: string;
  readonly origin: Origin;
  readonly url: string | null | undefined;
}

/** Other tools give these addresses: one that no link may carry leaves the icon alone. */
function MessageOriginLink({ analyticsId, origin: { label, icon }, url }: MessageOriginLinkProps) {
  const webBaseUrl = env.KORVEL_WEB_BASE_URL;
  // A null, absent or empty `url` stops here without being resolved. The result may therefore be
  // falsy in several ways, which the truth test below treats alike.
  const href = url && resolveLinkHref(url, { isDesktopClient: env.DESKTOP_ENV, webBaseUrl });
  return (
    <Tooltip content={label}>
      {url && href ? (
        <ExternalLink
          href={href}
          target={linkTargetFor(url, webBaseUrl)}
          variant="ghost"
          size="xxs"
          aria-label={label}
          analyticsId={analyticsId}
          analyticsCategory="canvas-chat"
        >
          {icon}
        </ExternalLink>
      ) : (
        <span role="img" aria-label={label} className="flex h-5 items-center px-1">
          {icon}
        </span>
      )}
    </Tooltip>
  );
}
