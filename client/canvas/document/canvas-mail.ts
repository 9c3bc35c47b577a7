import type { Canvas } from "@/api/types";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { resourceHref } from "@/client/core/links/resource-links";
import { getCachedCanvas } from "@/client/core/queries/canvases";
import { env } from "@/shared/env/page-env";

/** Some systems open no letter at all when its address, with the title in it, is longer than 2000 letters. */
const BODY_LENGTH = 1500;

/** Opens a letter with a canvas in the person's own mail program. */
export function canvasMailLink(canvas: Canvas): string {
  return `mailto:?subject=${encode(canvas.title ?? "")}&body=${canvasMailBody(canvas)}`;
}

/** The body of a letter with as much of the text as its address has room for, and a link to the rest. Encoded. */
export function canvasMailBody(canvas: Canvas): string {
  const kind = isAutomationCanvasType(canvas) ? "automation" : "canvas";
  const link = encode(resourceHref({ kind, id: canvas.id }, env.KORVEL_WEB_BASE_URL));
  const text = (getCachedCanvas(canvas.id)?.content ?? "").trim();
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
