import type { MouseEvent } from "react";

/** Whether a click is the end of selecting words, which mustn't do what a press does there. */
export function selectsText({ currentTarget }: MouseEvent<HTMLElement>): boolean {
  const selection = getSelection();
  return selection !== null && !selection.isCollapsed && currentTarget.contains(selection.anchorNode);
}
