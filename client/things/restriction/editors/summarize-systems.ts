/*
 * Turns a list of systems into one line of text no wider than 230 pixels. Candidates are tried
 * from the longest to the shortest, each measured on a canvas context that is made once and then
 * reused. Without a canvas the width is estimated from the number of characters.
 */
import type { RestrictionSystemSchema } from "@/api/types";

const MAX_WIDTH_PX = 230;
const FONT_WEIGHT = 550;
const FONT_SIZE_PX = 14;
const FALLBACK_FONT = "sans-serif";
/** About what a character takes where nothing can be measured. */
const FALLBACK_CHARACTER_PX = 7;

export const NO_SYSTEMS_TEXT = "All apps configured";

/** Names as many systems as fit on their line, and counts the others. */
export function summarizeSystemsToFit(systems: readonly Pick<RestrictionSystemSchema, "label">[]): string {
  if (systems.length === 0) return NO_SYSTEMS_TEXT;
  const labels = systems.map(({ label }) => label);
  // Three labels are tried as "A, B, C", "A, B and 1 more", "A and 2 more" and "3 more".
  for (let count = labels.length; count >= 0; count--) {
    const text = joinWithMore(labels.slice(0, count), labels.length - count);
    if (measureSummaryText(text) <= MAX_WIDTH_PX) return text;
  }
  return `+${labels.length} more`;
}

function joinWithMore(names: readonly string[], moreCount: number): string {
  if (names.length === 0) return `${moreCount} more`;
  const list = names.join(", ");
  return moreCount === 0 ? list : `${list} and ${moreCount} more`;
}

let drawing: CanvasRenderingContext2D | null | undefined;

function measureSummaryText(text: string): number {
  // A null isn't remembered: `??=` tries again at the next call.
  drawing ??= createDrawing();
  return drawing ? drawing.measureText(text).width : text.length * FALLBACK_CHARACTER_PX;
}

function createDrawing(): CanvasRenderingContext2D | null {
  const context = globalThis.document?.createElement("canvas").getContext("2d") ?? null;
  if (context) {
    const family = getComputedStyle(document.body).fontFamily || FALLBACK_FONT;
    context.font = `${FONT_WEIGHT} ${FONT_SIZE_PX}px ${family}`;
  }
  return context;
}
