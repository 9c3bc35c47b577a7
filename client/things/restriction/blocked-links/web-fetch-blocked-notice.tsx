/*
 * Renders a Markdown link and marks it when web fetch can't reach its address. The address is put
 * to the function from `useWebFetchDecision`, and a link without a blocking decision is drawn as a
 * plain `MarkdownLink`. Otherwise `BlockedLink` draws it in the destructive colour with an
 * asterisk, and a hover card holds the reason. The card's open state lives here, and so does the
 * state of a running allowlist request, because the card has to outlast the pointer while that
 * request runs.
 */
import { useState } from "react";
import type { ExtraProps } from "react-markdown";
import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { useSession } from "@/client/core/session/session";
import { ExternalLink, type ExternalLinkProps } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { MarkdownLink } from "@/client/kit/markdown/markdown-link";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import { env } from "@/shared/env/page-env";
import type { WebFetchDecision } from "@/shared/network-access/web-fetch-decision";
import { useWebFetchDecision } from "./use-web-fetch-decision";
import { WebFetchBlockedReason } from "./web-fetch-blocked-reason";

/**
 * `ExtraProps` brings the `node` that react-markdown passes along. It is taken out of the props
 * below so that it doesn't end up as an attribute of the anchor.
 */
interface WebFetchBlockedNoticeProps extends ExternalLinkProps, ExtraProps {
  readonly singleLine?: boolean;
}

/** A link in a text for the assistant, which says so when the assistant can't follow it. Draws an `a`. */
export function WebFetchBlockedNotice({
  node: _,
  href = "",
  singleLine = false,
  className,
  ...props
}: WebFetchBlockedNoticeProps) {
  const decide = useWebFetchDecision(useSession().user?.organization?.network_mode);
  // `new URL` throws on what it can't parse, such as a relative address, hence the check first.
  // Such a link gets no decision and is drawn plainly.
  const host = URL.canParse(href) ? new URL(href).hostname : "";
  const decision = host === "" ? null : decide?.(href);
  const linkProps = { ...props, href, className: cn(singleLine && "whitespace-nowrap", className) };
  // Undefined while the policy loads, null without a decision, and "allowed" all lead to the plain
  // link, so a link isn't marked before a block is known.
  if (!decision || decision === "allowed") return <MarkdownLink {...linkProps} />;
  return <BlockedLink {...linkProps} host={host} decision={decision} />;
}

interface BlockedLinkProps extends ExternalLinkProps {
  readonly href: string;
  readonly host: string;
  readonly decision: Exclude<WebFetchDecision, "allowed">;
}

/**
 * Shown as the card's heading and also given to the link as its description, since the asterisk is
 * hidden from screen readers.
 */
const CARD_TITLE = "Korvel can't reach this";

function BlockedLink({ href, host, decision, className, children, ...props }: BlockedLinkProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Held apart from `isOpen`: the card is open while either is true. If the pointer leaves during
  // a request, `isOpen` turns false but the card stays until adding ends.
  const [isAdding, setIsAdding] = useState(false);
  return (
    <HoverCard open={isOpen || isAdding} onOpenChange={(open) => setIsOpen(open)}>
      <HoverCardTrigger
        {...HOVER_CARDS.word}
        render={
          <ExternalLink
            unstyled
            {...props}
            href={resolveLinkHref(href, {
              isDesktopClient: env.DESKTOP_ENV,
              webBaseUrl: env.KORVEL_WEB_BASE_URL,
            })}
            target={linkTargetFor(href, env.KORVEL_WEB_BASE_URL)}
            className={cn("text-destructive no-underline", className)}
            aria-description={CARD_TITLE}
            analyticsId="markdown-link"
            analyticsCategory="korvel-markdown"
          >
            {children}
            <sup aria-hidden>*</sup>
          </ExternalLink>
        }
      />
      <HoverCardContent side="top" align="center" className="flex w-72 flex-col gap-1.5">
        <p className="font-medium">{CARD_TITLE}</p>
        <WebFetchBlockedReason
          host={host}
          decision={decision}
          isAdding={isAdding}
          onAddingChange={setIsAdding}
        />
      </HoverCardContent>
    </HoverCard>
  );
}
