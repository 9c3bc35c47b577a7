/*
 * Draws instructions in the ordinary canvas editor with editing switched off. The editor is keyed
 * by canvas id and text, so a change of either mounts a new one with the new content instead of
 * updating the old.
 */
import type { Canvas } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { CanvasContentEditor } from "./canvas-content-editor";
import { useEditorFeatures, useMarkdownEngine } from "./editor-features";
import { useEditorCanvasApi } from "./use-editor-canvas-api";

interface ReadOnlyInstructionsEditorProps {
  readonly canvas: Canvas;
  /** The instructions as markdown. */
  readonly instructions: string;
  readonly className?: string;
  readonly editorClassName?: string;
}

/** Shows what an automation is told to do, as a document that only can be read. */
export function ReadOnlyInstructionsEditor({
  canvas,
  instructions,
  className,
  editorClassName,
}: ReadOnlyInstructionsEditorProps) {
  // Its config is copied below with `userCanEditCanvas` set to false, which holds even for
  // somebody who may edit this canvas, and leaves the hook's own object unchanged.
  const canvasApi = useEditorCanvasApi(canvas);
  const editorFeatures = useEditorFeatures();
  const markdownEngine = useMarkdownEngine();
  // The wrapper takes no pointer events, so clicks don't reach what is inside.
  return (
    <div className={cn("posthog-sensitive pointer-events-none flex flex-col items-center gap-8", className)}>
      <CanvasContentEditor
        key={`${canvas.id}:${instructions}`}
        canvas={canvas}
        canvasApi={{ ...canvasApi, config: { ...canvasApi.config, userCanEditCanvas: false } }}
        user={null}
        content={instructions}
        editorFeatures={editorFeatures}
        markdownEngine={markdownEngine}
        editorClassName={editorClassName}
        onContentError={showErrorToast}
      />
    </div>
  );
}
