import { useEffect, useEffectEvent } from "react";
import type { Canvas } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useIsCanvasRecorded } from "@/client/meetings/recording/controls/use-canvas-recorder";
import { useCanvasTranscript } from "@/client/meetings/transcript/canvas-transcript-context";
import { CanvasTranscriptList } from "./canvas-transcript-list";
import { type TranscriptFocusRange, useTranscriptFocusRange } from "./use-transcript-focus-range";

/** Both pulses of a stretch that is pointed out, and a moment to look at it. */
const FOCUS_MS = 4500;

interface CanvasTranscriptPanelProps {
  readonly canvas: Canvas;
  /** In place of the one in the address. */
  readonly transcriptFocusRange?: TranscriptFocusRange | undefined;
  readonly onTranscriptFocusConsumed?: (() => void) | undefined;
  /** "compact" is only read; "panel" is the whole tool. */
  readonly variant?: "panel" | "compact";
  readonly startAtLatest?: boolean;
}

/** What was said in the recordings of a canvas, and what is being said. */
export function CanvasTranscriptPanel({
  canvas,
  transcriptFocusRange,
  onTranscriptFocusConsumed,
  variant = "panel",
  startAtLatest = false,
}: CanvasTranscriptPanelProps) {
  const transcript = useCanvasTranscript();
  const isRecorded = useIsCanvasRecorded(canvas);
  const focusedIds = useTranscriptFocusRange(transcript.transcriptItems, transcriptFocusRange);

  const focusedCount = transcriptFocusRange ? focusedIds.length : 0;
  const { from, to } = transcriptFocusRange ?? {};
  const consume = useEffectEvent(() => onTranscriptFocusConsumed?.());
  // biome-ignore lint/correctness/useExhaustiveDependencies: another stretch is looked at from its own beginning.
  useEffect(() => {
    if (focusedCount === 0) return undefined;
    const timer = setTimeout(consume, FOCUS_MS);
    return () => clearTimeout(timer);
  }, [focusedCount, from, to]);

  return (
    <CanvasTranscriptList
      canvasId={canvas.id}
      transcriptItems={transcript.transcriptItems}
      focusedTranscriptIds={focusedIds}
      variant={variant}
      startAtLatest={startAtLatest}
      isRecorded={isRecorded}
      canEdit={canEditCanvas(canvas)}
      onUpdateTranscriptItem={transcript.updateTranscriptItem}
      onDeleteTranscriptItem={transcript.deleteTranscriptItem}
      onBulkDeleteTranscriptItems={transcript.deleteTranscriptItemsBulk}
      isMutatingTranscriptItems={
        transcript.isUpdatingTranscriptItem ||
        transcript.isDeletingTranscriptItem ||
        transcript.isBulkDeletingTranscriptItems
      }
    />
  );
}
