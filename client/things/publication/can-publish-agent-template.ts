import type { Canvas } from "@/api/types";

/** Whether the person may offer an automation in the Marketplace: only then the service says what became of it there. */
export function canPublishAgentTemplate({ canvas_type, published_template_canvas_id }: Canvas): boolean {
  return canvas_type === "agent" && published_template_canvas_id !== undefined;
}
