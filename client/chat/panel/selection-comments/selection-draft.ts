import { cutSelectedText, MAX_SELECTED_CHARACTERS } from "@/client/chat/composer/selected-text";
import type { TextRange } from "@/client/core/chat/composer-attachment";
import { toTextRange } from "./text-range";

/** Between the passage and what stands above or below it. */
const GAP_PX = 6;
const TOOLBAR_HEIGHT_PX = 28;
const BOX_WIDTH_PX = 384;

/** A passage of a message that somebody may comment on. All places count from the message's own corner. */
export interface SelectionDraft {
  readonly selectedText: string;
  readonly selectedTextTruncated: boolean;
  readonly textRange: TextRange;
  /** The place of the comment box. */
  readonly editorTop: number;
  readonly left: number;
  /** The place of the toolbar, whose middle is over the passage's. */
  readonly menuTop: number;
  readonly menuLeft: number;
}

/** The selected passage of this message; null when nothing, or something else as well, is selected. */
export function readSelectionDraft(message: HTMLElement): SelectionDraft | null {
  const selection = window.getSelection();
  if (selection?.rangeCount !== 1 || selection.isCollapsed) return null;
  const range = rangeWithin(message, selection.getRangeAt(0));
  const text = selection.toString().trim();
  if (!range || text === "") return null;

  const passage = range.getBoundingClientRect();
  const { top, left, width } = message.getBoundingClientRect();
  return {
    selectedText: cutSelectedText(text),
    selectedTextTruncated: text.length > MAX_SELECTED_CHARACTERS,
    textRange: toTextRange(message, range),
    editorTop: passage.bottom - top + GAP_PX,
    left: Math.min(Math.max(0, passage.left - left), Math.max(0, width - BOX_WIDTH_PX)),
    menuTop: passage.top - top - TOOLBAR_HEIGHT_PX - GAP_PX,
    menuLeft: passage.left + passage.width / 2 - left,
  };
}

/** The selection goes when it lies in this message; one elsewhere is somebody's who went on there. */
export function clearSelectionIn(message: HTMLElement): void {
  const selection = window.getSelection();
  if (selection?.anchorNode && message.contains(selection.anchorNode)) selection.removeAllRanges();
}

function rangeWithin(message: HTMLElement, range: Range): Range | null {
  if (!message.contains(range.startContainer)) return null;
  if (message.contains(range.endContainer)) return range;
  // Three clicks on the last paragraph select up to the beginning of what follows, but none of its text.
  const within = range.cloneRange();
  within.setEnd(message, message.childNodes.length);
  return within.toString() === range.toString() ? within : null;
}
