import type { ReactNode } from "react";
import { checkedLink } from "@/client/core/links/checked-link";
import { type ResourceLink, resourceKinds, resourceLinkClassName } from "@/client/core/links/resource-links";
import { ExternalLink, type ExternalLinkProps } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";

interface ChatResourceLinkProps extends Omit<ExternalLinkProps, "resource" | "href" | "target" | "children"> {
  readonly resource: ResourceLink;
  readonly label: ReactNode;
  /** The label as plain text. */
  readonly labelText: string;
}

/** A link to a page of the client inside a text. Draws an `a`. */
export function ChatResourceLink({
  resource,
  label,
  labelText,
  title = resource.href,
  className,
  ...props
}: ChatResourceLinkProps) {
  return (
    <ExternalLink
      unstyled
      {...props}
      {...checkedLink(resource.href)}
      title={title}
      className={resourceLinkClassName(
        "inline-flex max-w-full items-center gap-[0.25em] whitespace-nowrap",
        className,
      )}
      data-korvel-resource-href={resource.href}
      data-korvel-resource-label={labelText}
      analyticsId={`open-${resource.kind}-resource-link`}
      analyticsCategory="canvas-chat"
    >
      <Icon name={resourceKinds[resource.kind].icon} className="size-[1.1em] shrink-0" />
      {/* The line of the text goes through the label, not through the icon. */}
      <span className="self-baseline truncate">{label}</span>
    </ExternalLink>
  );
}
