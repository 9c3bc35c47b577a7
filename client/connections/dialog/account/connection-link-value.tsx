import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface ConnectionLinkValueProps {
  readonly value: string;
  /** Where the outside service shows it. */
  readonly url?: string | null | undefined;
  readonly analyticsId: string;
  /** Within a line of other texts. */
  readonly inline?: boolean;
}

/** An account or a workspace, which leads to itself where the outside service has a page for it. */
export function ConnectionLinkValue({ value, url, analyticsId, inline = false }: ConnectionLinkValueProps) {
  const link = url ? checkedLink(url) : undefined;
  if (!link?.href) return <span className="min-w-0 wrap-anywhere">{value}</span>;
  return (
    <ExternalLink
      {...link}
      unstyled={inline}
      variant="base"
      size="fitContent"
      analyticsId={analyticsId}
      analyticsCategory="settings"
      className="inline-flex min-w-0 max-w-full items-center gap-1 font-normal hover:underline"
    >
      <span className="truncate">{value}</span>
      <Icon
        name="IconArrowUpRight"
        size={12}
        className={cn("shrink-0", inline ? "text-secondary-foreground" : "text-icon-stroke")}
      />
    </ExternalLink>
  );
}
