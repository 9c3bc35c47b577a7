import type { Editor } from "@tiptap/core";
import { useEffect, useState, useSyncExternalStore } from "react";
import type { ContentsItem } from "@/shared/document/schema/contents";
import { headingElement } from "./scroll-to-heading";

/** A heading above this line of the window counts as the one being read. */
const READING_EDGE_PX = 100;

/** The headings of a document as they change. */
export function useContentsItems(editor: Editor): readonly ContentsItem[] {
  return useSyncExternalStore(
    (onChange) => {
      // A text that the editor begins with comes with no transaction.
      editor.on("create", onChange).on("transaction", onChange);
      return () => {
        editor.off("create", onChange).off("transaction", onChange);
      };
    },
    () => editor.storage.tableOfContents.content,
  );
}

/** The heading whose part of the document is being read. */
export function useActiveHeading(editor: Editor, items: readonly ContentsItem[]): string | undefined {
  const [activeId, setActiveId] = useState<string>();
  useEffect(() => {
    let frame = 0;
    const find = () => {
      const active = items.findLast(({ id }) => {
        const top = headingElement(editor, id)?.getBoundingClientRect().top;
        return top !== undefined && top < READING_EDGE_PX;
      });
      setActiveId(active?.id);
    };
    const findOnce = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(find);
    };
    findOnce();
    // Whichever element scrolls: its events don't bubble, but they are seen on their way down.
    document.addEventListener("scroll", findOnce, { capture: true, passive: true });
    return () => {
      cancelAnimationFrame(frame);
      document.removeEventListener("scroll", findOnce, { capture: true });
    };
  }, [editor, items]);
  return activeId;
}
