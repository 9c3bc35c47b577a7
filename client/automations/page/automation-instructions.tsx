import { useQuery } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { CanvasDocument } from "@/client/canvas/page/canvas-document";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { ReadOnlyInstructionsEditor } from "@/client/editor/canvas-editor/read-only-instructions-editor";

interface AutomationInstructionsProps {
  /** Without its text. */
  readonly canvas: Canvas;
  readonly readOnly: boolean;
}

/** What the assistant is told to do: the automation's document, written together like any other. */
export function AutomationInstructions({ canvas, readOnly }: AutomationInstructionsProps) {
  if (readOnly) return <InstructionsToRead canvas={canvas} />;
  // A click below a short text goes on writing it.
  return <CanvasDocument canvas={canvas} editorClassName="min-h-32" />;
}

function InstructionsToRead({ canvas }: Pick<AutomationInstructionsProps, "canvas">) {
  const { data: instructions } = useQuery({
    ...canvasQueryOptions(canvas.id),
    select: ({ data }) => data.content ?? "",
  });
  if (instructions === undefined) return null;
  if (!instructions.trim()) return <p className="text-muted-foreground text-sm">No instructions yet.</p>;
  return <ReadOnlyInstructionsEditor canvas={canvas} instructions={instructions} />;
}
