import { fittingLength } from "./text-lines";

/** Tables and charts have no fonts of their own. */
const FONT_FAMILY = 'Calibri, "Segoe UI", Arial, sans-serif';

export function smallPrintFont(size: number, weight: 400 | 600 = 400): string {
  return `${weight} ${size}px ${FONT_FAMILY}`;
}

/** As much of a label as fits, in the context's font. */
export function cutLabel(context: CanvasRenderingContext2D, label: string, width: number): string {
  const measure = (text: string) => context.measureText(text).width;
  const length = fittingLength(label, width, measure);
  if (length >= label.length && measure(label) <= width) return label;
  const room = width - measure("…");
  const start = label.slice(0, fittingLength(label, room, measure));
  return measure(start) <= room ? `${start.trimEnd()}…` : "";
}
