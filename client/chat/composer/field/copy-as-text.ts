import type { ClipboardEvent } from "react";
import { selectedRange } from "./caret";
import { serializeComposerContent } from "./composer-content";

/** Copies chips as the text they stand for, from which pasting makes them again. Texts without chips go their way. */
export function copyAsText(event: ClipboardEvent<HTMLElement>): void {
  const content = selectedRange(event.currentTarget)?.cloneContents();
  if (!content?.firstElementChild) return;
  event.preventDefault();
  event.clipboardData.setData("text/plain", serializeComposerContent(content));
  if (event.type === "cut") document.execCommand("delete");
}
