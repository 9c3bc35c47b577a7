/*
 * Draws the pull request cell in one of three ways: nothing without a number, plain text without a
 * followable address, otherwise the number and an icon that both link to the same place. Only the
 * number takes a tab stop.
 */
import type { ExternalReference } from "@/api/types";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";

const CATEGORY = "pull-requests";

/** A pull request's number, which leads to it where its address may be followed. */
export function PullRequestNumber({ reference }: { readonly reference: ExternalReference | undefined }) {
  const number = reference?.data?.number;
  // Number 0 counts as missing too. Past this line the reference is known to exist, so its address
  // can be read directly.
  if (!number) return null;
  const link = reference.origin_url ? checkedLink(reference.origin_url) : undefined;
  // With number 12 and no usable link, the cell reads "#12".
  if (!link?.href) return <span className="tabular-nums">#{number}</span>;
  return (
    <span className="group/number flex items-center gap-1">
      <ExternalLink
        unstyled
        href={link.href}
        className="tabular-nums underline-offset-4 hover:underline"
        analyticsId="pull-requests-pr-number-link"
        analyticsCategory={CATEGORY}
      >
        #{number}
      </ExternalLink>
      <ExternalLink
        unstyled
        href={link.href}
        // The number leads to the same place, and one stop is enough.
        tabIndex={-1}
        aria-label="Open on GitHub"
        data-editor-tooltip="Open on GitHub"
        className="text-icon-stroke opacity-0 hover:text-foreground group-hover/number:opacity-100"
        analyticsId="pull-requests-pr-external-link"
        analyticsCategory={CATEGORY}
      >
        <Icon name="IconSquareArrowTopRight" size={14} />
      </ExternalLink>
    </span>
  );
}
