import type { Canvas, CanvasType } from "@/api/types";

/** What things are called inside a sentence. */
export const entityLabels = {
  canvas: "canvas",
  canvases: "canvases",
  automation: "automation",
  automations: "automations",
  folder: "folder",
  folders: "folders",
} as const;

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

/** Its page is the automation's, not a document's. */
export function isAutomationCanvasType(canvas: Pick<Canvas, "canvas_type">): boolean {
  return canvas.canvas_type === "agent";
}
