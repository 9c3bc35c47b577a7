/*
 * Shows a result as a link with its address in a tooltip, or as a disabled button with the same
 * base classes when it has no address.
 */
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { ResourceResult } from "./resource-results";

const ANALYTICS = { analyticsId: "resource-result-item", analyticsCategory: "canvas-chat" } as const;
const CLASSES = "block max-w-[400px] truncate rounded-sm px-1.5 py-1 text-left text-sm font-normal";

/** One thing that a tool found, with the way to it. */
export function ResourceResultItem({ source, name, url }: ResourceResult) {
  // Line breaks and runs of spaces become one space, so a title over two lines reads as one; a
  // name of nothing but white space gives way to the source's name.
  const text = name.replaceAll(/\s+/g, " ").trim() || resourceSource(source).name;
  if (!url) {
    return (
      <Button {...ANALYTICS} variant="base" size="fitContent" disabled className={CLASSES}>
        {text}
      </Button>
    );
  }
  return (
    <Tooltip content={url} side="bottom" className="max-w-80 break-all">
      <ExternalLink {...ANALYTICS} {...checkedLink(url)} unstyled className={`${CLASSES} hover:bg-accent`}>
        {text}
      </ExternalLink>
    </Tooltip>
  );
}
