import type { Editor } from "@tiptap/core";

export function headingElement(editor: Editor, id: string): HTMLElement | null {
  return editor.view.dom.querySelector<HTMLElement>(`[data-toc-id="${CSS.escape(id)}"]`);
}

/** Brings a heading to the top of what is shown. One in a closed toggle stands for it: the toggle is shown. */
export function scrollToHeading(editor: Editor, id: string): void {
  const heading = headingElement(editor, id);
  const shown = heading?.closest("[hidden]")?.parentElement ?? heading;
  const isCalm = window.matchMedia("(prefers-reduced-motion: reduce)").matches;
  shown?.scrollIntoView({ block: "start", behavior: isCalm ? "instant" : "smooth" });
}
