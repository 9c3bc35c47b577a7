/*
 * Shows the sync status of a canvas and, where recording applies, its controls. One recorder,
 * created in CanvasPeople, feeds both: the status gets the id of whoever it shows, and the
 * controls get the whole object. The controls' code is loaded on demand, so they appear a little
 * after the status.
 */
import type { Canvas, CurrentUser } from "@/api/types";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { isDesktopApp } from "@/client/core/device/device";
import { CanvasSyncStatus } from "@/client/editor/collaboration/sync/canvas-sync-status";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import {
  type CanvasRecorder,
  useCanvasRecorder,
} from "@/client/meetings/recording/controls/use-canvas-recorder";

/**
 * Stands outside the components so that every render refers to the same late module.
 */
const recordingControls = lateModule(
  () => import("@/client/meetings/recording/controls/canvas-recording-controls"),
);

interface CanvasPeopleProps {
  readonly canvas: Canvas;
  readonly user: CurrentUser;
  readonly onOpenTranscript: () => void;
}

/** Who else is in the canvas, and the recording of what they say. */
export function CanvasPeople({ canvas, user, onOpenTranscript }: CanvasPeopleProps) {
  const recorder = useCanvasRecorder(canvas, user);
  const isDocument = canvas.canvas_type === "default" || canvas.canvas_type === "meeting";
  // Browsers record nothing themselves.
  const hasControls = isDesktopApp() || recorder.shown !== undefined;
  // The status is drawn for every canvas, the controls for detailed documents and meetings alone.
  // In a browser they also wait until the recorder has something to show.
  return (
    <>
      <CanvasSyncStatus
        canvasId={canvas.id}
        orgId={canvas.organization_id}
        userId={user.id}
        recordingPillUserId={recorder.shown?.id}
        collapseOnNarrow
      />
      {canvas.type === "detailed" && isDocument && hasControls && (
        <LateRecordingControls canvas={canvas} recorder={recorder} onOpenTranscript={onOpenTranscript} />
      )}
    </>
  );
}

interface LateRecordingControlsProps extends Pick<CanvasPeopleProps, "canvas" | "onOpenTranscript"> {
  readonly recorder: CanvasRecorder;
}

function LateRecordingControls(props: LateRecordingControlsProps) {
  const controls = useLateModule(recordingControls);
  const { chatId } = useCurrentCanvas();
  // Draws nothing until the module has arrived. Both hooks run before this check, so their order
  // stays the same across renders.
  return controls ? <controls.CanvasRecordingControls {...props} chatId={chatId} /> : null;
}
