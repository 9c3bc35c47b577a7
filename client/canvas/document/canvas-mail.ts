import { useQuery } from "@tanstack/react-query";
import type { Editor } from "@tiptap/core";
import type { Canvas } from "@/api/types";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { resourceHref } from "@/client/core/links/resource-links";
import { canvasTextQueryOptions } from "@/client/core/queries/canvases";
import { useCurrentContentEditor } from "@/client/editor/canvas-editor/current-editors";
import { serializeDocumentMarkdown } from "@/shared/document/markdown/editor-markdown";
import { env } from "@/shared/env/page-env";

/** Some systems open no letter at all when its address, with the title in it, is longer than 2000 letters. */
const BODY_LENGTH = 1500;
/** So much of a document has more text than a letter, however many blocks it is in. */
const BEGINNING_SIZE = 4 * BODY_LENGTH;

/** Opens a letter with a canvas and the text that it has on show, or else as the service knows it. */
export function useCanvasMailLink(canvas: Canvas): string {
  const editor = useCurrentContentEditor(canvas.id);
  const { data } = useQuery({ ...canvasTextQueryOptions(canvas.id), enabled: !editor });
  return canvasMailLink(canvas, editor ? beginningOf(editor) : (data?.data.content ?? ""));
}

function beginningOf(editor: Editor): string {
  const { doc } = editor.state;
  return serializeDocumentMarkdown(editor, doc.cut(0, Math.min(doc.content.size, BEGINNING_SIZE)));
}

/** Opens a letter with a canvas in the person's own mail program. */
export function canvasMailLink(canvas: Canvas, text: string): string {
  return `mailto:?subject=${encode(canvas.title ?? "")}&body=${canvasMailBody(canvas, text)}`;
}

/** The body of a letter with as much of the text as its address has room for, and a link to the rest. Encoded. */
export function canvasMailBody(canvas: Canvas, markdown: string): string {
  const kind = isAutomationCanvasType(canvas) ? "automation" : "canvas";
  const link = encode(resourceHref({ kind, id: canvas.id }, env.KORVEL_WEB_BASE_URL));
  const text = markdown.trim();
  return text ? encodedBeginning(text, BODY_LENGTH - link.length) + encode("\n\n") + link : link;
}

function encodedBeginning(text: string, room: number): string {
  const whole = encode(text.slice(0, room));
  if (text.length <= room && whole.length <= room) return whole;
  const words = text.slice(0, room).split(/(?<=\s)/);
  let beginning = "";
  for (const word of words) {
    const longer = beginning + encode(word);
    if (longer.length > room) break;
    beginning = longer;
  }
  return beginning + encode("…");
}

function encode(text: string): string {
  return encodeURIComponent(text.toWellFormed().replaceAll(/\r?\n/g, "\r\n"));
}
