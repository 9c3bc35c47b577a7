import type { Editor } from "@tiptap/core";
import { useEffect, useEffectEvent } from "react";
import type { Canvas } from "@/api/types";
import { throttle } from "@/client/core/ui/throttle";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { getEditorCanvasApi } from "./canvas-api";

/** Hands on the canvas and the markdown that its editor shows by now, at most once per wait and never on a keystroke. */
export function useEditReports(
  editor: Editor,
  onReport: ((canvas: Canvas, markdown: string) => void) | undefined,
  waitMs: number,
): void {
  const report = useEffectEvent(() => {
    const canvas = getEditorCanvasApi(editor)?.canvas;
    // Nobody listens to some editors, and a long document takes its time to be written.
    if (canvas && onReport) onReport(canvas, getEditorMarkdown(editor));
  });
  useEffect(() => {
    const reportSoon = throttle(() => report(), waitMs, { leading: false });
    editor.on("update", reportSoon);
    return () => {
      editor.off("update", reportSoon);
      reportSoon.cancel();
    };
  }, [editor, waitMs]);
}
