/*
 * Draws an anchor of rendered markdown. The href as written goes through the shared link helpers,
 * which give the resolved address and the target, while the tooltip shows the written href itself.
 */
import type { ExtraProps } from "react-markdown";
import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { ExternalLink, type ExternalLinkProps } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { env } from "@/shared/env/page-env";
import { textOfChildren } from "./text-of-children";

/** A link of a text: it tells its address where its words don't. Addresses that mustn't be followed lead nowhere. */
export function MarkdownLink({
  node: _,
  href = "",
  className,
  children,
  ...props
}: ExternalLinkProps & ExtraProps) {
  const address = href.trim();
  const isAddressHidden = address !== "" && address !== textOfChildren(children).trim();
  return (
    <Tooltip content={address} side="top" className="max-w-80 break-all" disabled={!isAddressHidden}>
      <ExternalLink
        unstyled
        {...props}
        href={resolveLinkHref(href, {
          isDesktopClient: env.DESKTOP_ENV,
          webBaseUrl: env.KORVEL_WEB_BASE_URL,
        })}
        target={linkTargetFor(href, env.KORVEL_WEB_BASE_URL)}
        className={cn("whitespace-pre-wrap", className)}
        analyticsId="markdown-link"
        analyticsCategory="korvel-markdown"
      >
        {children}
      </ExternalLink>
    </Tooltip>
  );
}
