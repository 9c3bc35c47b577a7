import type { Canvas } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";

const CANVAS_NOUNS = [entityLabels.canvas, entityLabels.canvases] as const;
const AUTOMATION_NOUNS = [entityLabels.automation, entityLabels.automations] as const;

/** The word for a selection that is counted: "canvas", "canvases", "automation" or "automations". */
export function selectionNoun(selection: readonly Canvas[], count = selection.length): string {
  const [one, many] = selection.some(isAutomationCanvas) ? AUTOMATION_NOUNS : CANVAS_NOUNS;
  return count === 1 ? one : many;
}

/** "canvas" or "canvases", whatever they are. */
export function canvasNoun(count: number): string {
  return CANVAS_NOUNS[count === 1 ? 0 : 1];
}

/** "canvas moved" for one, "3 canvases moved" for several. */
export function canvasesDone(count: number, done: string): string {
  return count === 1 ? `${canvasNoun(1)} ${done}` : `${count} ${canvasNoun(count)} ${done}`;
}
