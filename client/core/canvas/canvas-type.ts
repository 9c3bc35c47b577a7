import type { Canvas, CanvasType } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";

/** What a canvas of each type is called inside a sentence. */
export const canvasTypeNouns: Readonly<Record<CanvasType, string>> = {
  default: entityLabels.canvas,
  chat: "chat",
  synthesis: "synthesis",
  agent: entityLabels.automation,
  workflow_run: "run",
  korvel_coding_agent_run: "coding run",
  meeting: "meeting",
  agent_template: "template",
  skill: "skill",
  wiki: "wiki page",
};

export function canvasTypeNoun({ canvas_type = "default" }: Pick<Canvas, "canvas_type">): string {
  return canvasTypeNouns[canvas_type];
}

/** Its page is the automation's, not a document's. */
export function isAutomationCanvasType(canvas: Pick<Canvas, "canvas_type">): boolean {
  return canvas.canvas_type === "agent";
}

/** Meetings are recorded into documents that the user may write in. */
export function canRecordInCanvas(
  canvas: Pick<Canvas, "type" | "canvas_type" | "current_permission_level">,
): boolean {
  const isDocument = canvas.canvas_type === "default" || canvas.canvas_type === "meeting";
  return isDocument && canvas.type !== "shared" && canvas.current_permission_level !== "viewer";
}

/** What the Marketplace offers changes by publishing its automation again, also for its owner. */
export function canEditCanvas(
  canvas: Pick<Canvas, "current_permission_level"> & Partial<Pick<Canvas, "canvas_type">>,
): boolean {
  if (canvas.canvas_type === "agent_template") return false;
  return canvas.current_permission_level === "owner" || canvas.current_permission_level === "editor";
}
