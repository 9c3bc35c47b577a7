/*
 * Draws a link from a person's message in one of two ways. A page of the client with a telling
 * label becomes a resource link; any other link goes to the notice view, which also learns whether
 * the text is on a single line.
 */
import type { ExtraProps } from "react-markdown";
import { isMeaningfulLinkLabel, parseResourceLink } from "@/client/core/links/resource-links";
import type { ExternalLinkProps } from "@/client/kit/basics/external-link";
import { textOfChildren } from "@/client/kit/markdown/text-of-children";
import { WebFetchBlockedNotice } from "@/client/things/restriction/blocked-links/web-fetch-blocked-notice";
import { env } from "@/shared/env/page-env";
import { ChatResourceLink } from "./chat-resource-link";

interface UserMessageLinkProps extends ExternalLinkProps, ExtraProps {
  readonly singleLine?: boolean;
}

/** A link that somebody wrote to the assistant: pages of the client go by their names. */
export function UserMessageLink({
  node: _,
  href = "",
  singleLine = false,
  className,
  children,
  ...props
}: UserMessageLinkProps) {
  const resource = parseResourceLink(href, env.KORVEL_WEB_BASE_URL);
  // The label may hold nested elements, such as bold words, so its plain text is gathered before
  // it is judged.
  const labelText = textOfChildren(children).trim();
  // "The plan" passes as a label, while a label that only repeats the address doesn't.
  if (resource && isMeaningfulLinkLabel(labelText, href, resource)) {
    return (
      <ChatResourceLink
        {...props}
        resource={resource}
        label={children}
        labelText={labelText}
        className={className}
      />
    );
  }
  return (
    <WebFetchBlockedNotice {...props} href={href} singleLine={singleLine} className={className}>
      {children}
    </WebFetchBlockedNotice>
  );
}
