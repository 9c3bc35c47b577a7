import type { Canvas } from "@/api/types";
import { useInstructions } from "@/client/automations/shared/use-instructions";
import { CanvasDocument } from "@/client/canvas/page/canvas-document";
import { ReadOnlyInstructionsEditor } from "@/client/editor/canvas-editor/read-only-instructions-editor";

interface AutomationInstructionsProps {
  /** Without its text. */
  readonly canvas: Canvas;
}

/**
 * What the assistant is told to do: the automation's document, written together like any other. Who may only read it
 * sees what the others write. In a template nobody does, nor in what was installed from one.
 */
export function AutomationInstructions({ canvas }: AutomationInstructionsProps) {
  const isPublished = canvas.canvas_type === "agent_template" || Boolean(canvas.source_template_canvas_id);
  if (isPublished) return <PublishedInstructions canvas={canvas} />;
  // A click below a short text goes on writing it.
  return <CanvasDocument canvas={canvas} editorClassName="min-h-32" />;
}

function PublishedInstructions({ canvas }: AutomationInstructionsProps) {
  const instructions = useInstructions(canvas.id);
  if (instructions === undefined) return null;
  if (!instructions) return <p className="text-muted-foreground text-sm">No instructions yet.</p>;
  return <ReadOnlyInstructionsEditor canvas={canvas} instructions={instructions} />;
}
