/*
 * Shows a running recording as one pill of three parts: a trigger with the recorder's avatar and
 * moving bars, the language menu passed in ready-made, and a stop button with the elapsed time.
 * Hovering over the trigger previews the latest transcript in a card, while clicking it hands over
 * to onOpenTranscript and keeps the card shut. The start time is settled once in the pill and
 * passed to the stop button, which uses it both for the clock and to recognise a recording it has
 * already been asked to stop.
 */
import { type ReactNode, useRef, useState } from "react";
import type { Canvas } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { Button } from "@/client/kit/buttons/button";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { RecordingBarsIndicator } from "@/client/meetings/recording/recording-bars-indicator";
import { useStopRecording } from "@/client/meetings/recording/stop/use-stop-recording";
import { CanvasTranscriptPanel } from "@/client/meetings/transcript/panel/canvas-transcript-panel";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import type { CanvasRecorder } from "./use-canvas-recorder";
import { useRecordingElapsedTime } from "./use-recording-elapsed-time";

const ANALYTICS_CATEGORY = "canvas-recording-controls";
/** A pointer that only passes opens nothing. */
const OPEN_AFTER_MS = 200;

const BARS = 5;

interface CanvasRecordingPillProps {
  readonly canvas: Canvas;
  readonly chatId: string | undefined;
  readonly recordingHere: RecordingData | null;
  /**
   * Never undefined here: the pill is rendered only while the recorder has somebody to show.
   */
  readonly recorder: NonNullable<CanvasRecorder["shown"]>;
  readonly since: string | null | undefined;
  readonly languageMenu: ReactNode;
  readonly onOpenTranscript: () => void;
}

/** Who records on the canvas and for how long, with what was said last under the pointer. */
export function CanvasRecordingPill({
  canvas,
  chatId,
  recordingHere,
  recorder,
  since,
  languageMenu,
  onOpenTranscript,
}: CanvasRecordingPillProps) {
  // Stands in when no start time is known. It is taken once, at the first render; a new time on
  // each render would hold the clock near 00:00 and make every press of stop look like the first
  // for a new recording.
  const [appearedAt] = useState(() => new Date().toISOString());
  const startTime = since ?? appearedAt;
  return (
    <div className="flex h-7 items-center rounded-full border border-border pr-0.5">
      <TranscriptTrigger
        canvas={canvas}
        recorder={recorder}
        isHere={recordingHere !== null}
        onOpenTranscript={onOpenTranscript}
      />
      {languageMenu}
      <StopButton canvas={canvas} chatId={chatId} recordingHere={recordingHere} startTime={startTime} />
    </div>
  );
}

interface TranscriptTriggerProps
  extends Pick<CanvasRecordingPillProps, "canvas" | "recorder" | "onOpenTranscript"> {
  /**
   * Whether this machine makes the recording, as opposed to a colleague's; it only affects the
   * bars.
   */
  readonly isHere: boolean;
}

function TranscriptTrigger({ canvas, recorder, isHere, onOpenTranscript }: TranscriptTriggerProps) {
  // The card is controlled, so each wish to open it passes through onOpenChange, where it is
  // granted only while isDone is false.
  const [isOpen, setIsOpen] = useState(false);
  /** The pointer still rests there after the click, over what has just opened. */
  const isDone = useRef(false);
  const openTranscript = () => {
    // Set before the card is closed, so that an opening still pending from the hover delay is
    // refused when it arrives. A ref is enough, as it is read when the wish comes and not while
    // rendering.
    isDone.current = true;
    setIsOpen(false);
    onOpenTranscript();
  };
  return (
    <HoverCard open={isOpen} onOpenChange={(isWanted) => setIsOpen(isWanted && !isDone.current)}>
      <HoverCardTrigger
        {...HOVER_CARDS.word}
        delay={OPEN_AFTER_MS}
        render={
          <Button
            variant="ghost"
            size="xs"
            aria-label="Open transcript"
            analyticsId="open-recording-transcript"
            analyticsCategory={ANALYTICS_CATEGORY}
            className="gap-2 rounded-r-none rounded-l-full pl-1"
            onClick={openTranscript}
            onPointerLeave={() => {
              // Once the pointer has left, the next hover is a new one and may open the card
              // again.
              isDone.current = false;
            }}
          />
        }
      >
        <UserAvatar
          src={recorder.avatarUrl}
          fullName={recorder.name}
          fallbackColorKey={recorder.id}
          size="sm"
          className="size-5"
        />
        <span className="h-4 w-5.5">
          <RecordingBarsIndicator barsCount={BARS} isHere={isHere} shape="bloom" />
        </span>
      </HoverCardTrigger>
      <HoverCardContent
        side="bottom"
        align="end"
        sideOffset={8}
        className="h-52 w-96 max-w-[calc(100vw-2rem)] overflow-hidden p-0"
      >
        <CanvasTranscriptPanel canvas={canvas} variant="compact" startAtLatest />
      </HoverCardContent>
    </HoverCard>
  );
}

interface StopButtonProps extends Pick<CanvasRecordingPillProps, "canvas" | "chatId" | "recordingHere"> {
  readonly startTime: string;
}

function StopButton({ canvas, chatId, recordingHere, startTime }: StopButtonProps) {
  // Renders this button again each second, which is why the clock lives here and not in the pill
  // with its transcript card.
  const elapsedTime = useRecordingElapsedTime(startTime);
  const stopRecording = useStopRecording(canvas.id);
  /** The other machine may not have heard. It is asked again then, but the assistant writes its notes once. */
  const [stopped, setStopped] = useState<string>();
  // Hands over the recording of this machine, or null for one made elsewhere. Collaborators are
  // told in both cases.
  const stop = () => {
    // The handler still sees the earlier value of `stopped` below. At the first press that is
    // undefined, which differs from the start time, so the notes are requested; at the second both
    // are equal and they aren't. A later recording has another start time and gets its notes
    // again.
    setStopped(startTime);
    void stopRecording({
      shouldTriggerAgent: stopped !== startTime,
      shouldBroadcastToCollabUsers: true,
      chatId,
      ongoingRecording: recordingHere,
    });
  };
  // Shared by the button and the plain text that a reader without edit rights gets, so both show
  // the same running time.
  const content = (
    <>
      <span className="size-2 rounded-xs bg-current" />
      <span className="tabular-nums">{elapsedTime}</span>
    </>
  );
  // Who may only read the canvas ends nobody else's recording.
  if (!recordingHere && !canEditCanvas(canvas)) {
    return <span className="flex items-center gap-1.5 px-2 text-destructive text-xs">{content}</span>;
  }
  return (
    <Tooltip content="Stop recording">
      <Button
        variant="destructiveSubtle"
        size="xs"
        aria-label="Stop recording"
        analyticsId="stop-recording"
        analyticsCategory={ANALYTICS_CATEGORY}
        className="h-5.5 gap-1.5 rounded-full"
        onClick={stop}
      >
        {content}
      </Button>
    </Tooltip>
  );
}
