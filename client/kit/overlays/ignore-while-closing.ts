import type { MouseEvent } from "react";

/**
 * A window that fades away takes no more presses: what was just sent would be sent again by the second one of a double
 * click. Clicks that code makes, such as those that open a file chooser, go through, and so do those in other windows
 * that were opened from this one.
 */
export function ignoreWhileClosing(event: MouseEvent<HTMLElement>): void {
  const popup = event.currentTarget;
  const isInside = event.target instanceof Node && popup.contains(event.target);
  if (!isInside || !event.nativeEvent.isTrusted || !popup.hasAttribute("data-closed")) return;
  event.preventDefault();
  event.stopPropagation();
}
