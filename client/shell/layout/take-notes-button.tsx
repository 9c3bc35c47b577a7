/*
 * Offers a topbar button that creates an untitled canvas and asks for the recording to start in
 * it. The ongoing recording decides whether the button shows, and the click leaves creation and
 * navigation to createCanvasAndNavigate.
 */
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";

/** Opens a new canvas that records the meeting. Nothing while a recording runs. */
export function TakeNotesButton() {
  const recording = useOngoingRecording();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  // Stands after both hooks, so that they run in the same order with and without a recording.
  if (recording) return null;

  // The catch ends the promise here; without it a failed creation would become an unhandled
  // rejection.
  const takeNotes = () =>
    createCanvasAndNavigate({ title: "", updateSource: "user", autoStartRecording: true }).catch(() => {
      // The user has been told.
    });

  return (
    <Tooltip content="Take notes in a new meeting canvas">
      <Button
        variant="secondary"
        size="xs"
        className="bg-background shadow-raised hover:bg-elevation-2"
        aria-label="Take notes"
        analyticsId="topbar-take-notes"
        analyticsCategory="topbar"
        onClick={takeNotes}
      >
        <Icon name="IconMicrophoneSparkle" size={14} />
        <span className="max-md:hidden">Take notes</span>
      </Button>
    </Tooltip>
  );
}
