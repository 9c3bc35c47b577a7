import type { Editor } from "@tiptap/core";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";

export function headingElement(editor: Editor, id: string): HTMLElement | null {
  return editor.view.dom.querySelector<HTMLElement>(`[data-toc-id="${CSS.escape(id)}"]`);
}

/** Brings a heading to the top of what is shown. One in a closed toggle stands for it: the toggle is shown. */
export function scrollToHeading(editor: Editor, id: string): void {
  scrollSmoothly(() => {
    const heading = editor.isDestroyed ? null : headingElement(editor, id);
    return heading?.closest("[hidden]")?.parentElement ?? heading;
  }, "start");
}
