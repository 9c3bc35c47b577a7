import type { Canvas, PromptBlueprint } from "@/api/types";

export type AutomationCanvas = Canvas & { readonly prompt_blueprint: PromptBlueprint };

/** Whether a canvas holds an automation: then its text is what the assistant is told to do. */
export function isAutomationCanvas(canvas: Canvas): canvas is AutomationCanvas {
  return canvas.prompt_blueprint != null;
}

/** The model of an automation's runs; null where the wider settings decide. */
export function getAutomationDefaultModel({ prompt_blueprint, default_model }: Canvas): string | null {
  return prompt_blueprint?.default_model ?? default_model ?? null;
}
