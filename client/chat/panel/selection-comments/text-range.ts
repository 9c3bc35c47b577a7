import type { TextRange } from "@/client/core/chat/composer-attachment";

/**
 * The place of a range in all the text of an element. It stays true when that text is drawn anew, with other elements
 * around its words.
 */
export function toTextRange(element: Node, range: Range): TextRange {
  const before = document.createRange();
  before.setStart(element, 0);
  before.setEnd(range.startContainer, range.startOffset);
  const start = before.toString().length;
  return { start, end: start + range.toString().length };
}

/** The DOM range of a passage in the element as it is now; nothing when its text has become shorter. */
export function fromTextRange(element: Node, { start, end }: TextRange): Range | null {
  const range = document.createRange();
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  let hasStart = false;
  let place = 0;
  for (let text = texts.nextNode(); text; text = texts.nextNode()) {
    const next = place + (text.nodeValue?.length ?? 0);
    if (!hasStart && start < next) {
      range.setStart(text, start - place);
      hasStart = true;
    }
    if (hasStart && end <= next) {
      range.setEnd(text, end - place);
      return range;
    }
    place = next;
  }
  return null;
}
