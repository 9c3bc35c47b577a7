import "./selection-comments.css";
import { type RefObject, useLayoutEffect } from "react";
import type { TextRange } from "@/client/core/chat/composer-attachment";
import { lateStyles } from "@/client/core/ui/late-styles";
import look from "./commented-text.css?inline";
import { fromTextRange } from "./text-range";

const MARK = "commented-text";
const addLook = lateStyles(look);

/** Paints passages of a message. Its text gets no element for them and may be drawn anew at any time. */
export function useCommentedText(
  message: RefObject<HTMLElement | null>,
  passages: readonly TextRange[],
): void {
  useLayoutEffect(() => {
    const element = message.current;
    const mark = sharedMark();
    if (!element || !mark || passages.length === 0) return undefined;
    addLook();
    let painted: Range[] = [];
    const clear = () => {
      for (const range of painted) mark.delete(range);
    };
    const paint = () => {
      clear();
      painted = passages.flatMap((passage) => fromTextRange(element, passage) ?? []);
      for (const range of painted) mark.add(range);
    };
    paint();
    const observer = new MutationObserver(paint);
    observer.observe(element, { childList: true, characterData: true, subtree: true });
    return () => {
      observer.disconnect();
      clear();
    };
  }, [message, passages]);
}

/** One for all messages of the page, made with the first comment. */
function sharedMark(): Highlight | undefined {
  if (!CSS.highlights) return undefined;
  const mark = CSS.highlights.get(MARK) ?? new Highlight();
  CSS.highlights.set(MARK, mark);
  return mark;
}
