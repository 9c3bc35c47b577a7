import { Button } from "@/client/kit/buttons/button";

interface RecordingStopControlProps {
  readonly onStop: () => void;
}

/** Comes in place of the bars once the pointer rests on the pill: one that only passes stops nothing. */
export function RecordingStopControl({ onStop }: RecordingStopControlProps) {
  return (
    <Button
      variant="base"
      size="fitContent"
      aria-label="Stop recording"
      analyticsId="stop-recording-pill"
      analyticsCategory="recording-pill"
      tabIndex={-1}
      onMouseDown={(event) => {
        // The pill beneath would take the press for its own, and the button the focus from another application.
        event.preventDefault();
        event.stopPropagation();
      }}
      onClick={onStop}
      // Pressed, it would slip away from under the pointer.
      className="pointer-events-auto invisible absolute top-1/2 left-1/2 -translate-1/2 scale-40 p-1.5 opacity-0 transition-[opacity,scale,visibility] delay-90 group-hover:visible group-hover:scale-100 group-hover:opacity-100 group-hover:delay-200 active:-translate-y-1/2"
    >
      <span className="size-2.5 rounded-xs bg-destructive-fill" />
    </Button>
  );
}
