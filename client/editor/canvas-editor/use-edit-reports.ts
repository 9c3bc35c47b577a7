import type { Editor } from "@tiptap/core";
import { useEffect, useEffectEvent } from "react";
import type { Canvas } from "@/api/types";
import { throttle } from "@/client/core/ui/throttle";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { getEditorCanvasApi } from "./canvas-api";

/**
 * Tells of the canvas whose editor was written in, at most once per wait and never on a keystroke. Whoever wants the text
 * reads it as markdown: a long one takes its time to be written.
 */
export function useEditReports(
  editor: Editor,
  onReport: ((canvas: Canvas, readMarkdown: () => string) => void) | undefined,
  waitMs: number,
): void {
  const report = useEffectEvent(() => {
    const canvas = getEditorCanvasApi(editor)?.canvas;
    if (canvas) onReport?.(canvas, () => getEditorMarkdown(editor));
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
