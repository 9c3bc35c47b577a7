/*
 * Runs one dictation from mounting to dismissal and draws its level bars and two buttons. Mounting
 * starts the recording; stopping or sending asks the hook for the transcript, and the hook's
 * return to idle dismisses the strip. A ref guards against a second stop or send, while state
 * decides which button spins. Escape takes a path of its own that cancels without a transcript,
 * and has to dismiss by itself if recording had not begun.
 */
import { type Ref, useEffect, useEffectEvent, useRef, useState } from "react";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip, type TooltipProps } from "@/client/kit/tooltips/tooltip";
import { useDictation } from "@/client/things/dictation/use-dictation";

const sizes = {
  sm: { barHeight: 16, button: "iconXsRounded", icon: 14 },
  md: { barHeight: 24, button: "iconSmRounded", icon: 16 },
} as const;
/**
 * Keeps silence visible: at a bar height of 16 a level of 0.05 rounds to 1 and is raised to 2,
 * while 0.5 gives 8.
 */
const SHORTEST_BAR = 2;

interface DictationControlsProps {
  readonly ref?: Ref<HTMLDivElement>;
  readonly onDismiss: () => void;
  /** Gets the words before they are sent. */
  readonly onTranscript: (text: string) => void;
  readonly onSendTranscript: (text: string) => unknown;
  readonly onRecordingStart?: () => void;
  /**
   * Holds back only the send button; stopping stays possible.
   */
  readonly canSend: boolean;
  readonly sendButtonClasses?: string | undefined;
  readonly size?: keyof typeof sizes;
  readonly analyticsCategory: string;
  readonly tooltipSide?: TooltipProps["side"];
}

/** Records as soon as it is shown, and goes when the words are written down. */
export function DictationControls({
  ref,
  onDismiss,
  onTranscript,
  onSendTranscript,
  onRecordingStart,
  canSend,
  sendButtonClasses,
  size = "sm",
  analyticsCategory,
  tooltipSide = "top",
}: DictationControlsProps) {
  const { canvas } = useCurrentCanvas();
  const { status, waveform, toggleDictation, cancelDictation, stopAndTranscribe, recordingElapsedSeconds } =
    useDictation({ keyterms: canvas?.key_terms, onTranscript });
  // Remembers which button was pressed, so that only this one shows the spinner. It also keeps
  // both disabled until sending has finished, when the status may no longer say so.
  const [action, setAction] = useState<"stop" | "send" | null>(null);
  // A ref, since state set by a first click is not yet visible to a second one handled before the
  // next render.
  const isClaimed = useRef(false);
  const isBusy = status === "transcribing" || action !== null;
  /** There is nothing to stop before the microphone is granted. */
  const isStarting = status === "idle";

  const dismiss = useEffectEvent(onDismiss);
  // True reports that recording began and false dismisses the strip. Any other result does
  // neither, so the comparison with false must stay strict.
  const start = useEffectEvent(async () => {
    const isRecording = await toggleDictation();
    if (isRecording) onRecordingStart?.();
    else if (isRecording === false) dismiss();
  });
  useEffect(() => {
    void start();
  }, []);

  // The status is idle before recording as well as after it. Without this flag the first run of
  // the effect would dismiss a strip that has only just appeared.
  const wasActive = useRef(false);
  useEffect(() => {
    if (wasActive.current && status === "idle") dismiss();
    if (status !== "idle") wasActive.current = true;
  }, [status]);

  // Stop and send share the claim, so whichever comes first wins until it is done. An empty
  // transcript is not sent, and a failure ends here. The claim is released in every case, so the
  // buttons can work again.
  const act = async (next: "stop" | "send") => {
    if (isClaimed.current) return;
    isClaimed.current = true;
    setAction(next);
    try {
      const transcript = await stopAndTranscribe();
      if (next === "send" && transcript) await onSendTranscript(transcript);
    } catch {
      // The user has been told already.
    } finally {
      isClaimed.current = false;
      setAction(null);
    }
  };
  // During transcription or a claimed stop it returns before touching the event, so Escape then
  // keeps its usual effect elsewhere.
  const cancel = (event: KeyboardEvent) => {
    if (status === "transcribing" || isClaimed.current) return;
    event.preventDefault();
    // It ends nothing else, such as the edit of a message in the composer.
    event.stopPropagation();
    // The status tested afterwards is the one from the last render. If that was idle, no change of
    // status will follow to make the effect dismiss the strip.
    cancelDictation();
    // While the microphone was still asked for there was nothing to end.
    if (status === "idle") dismiss();
  };
  // The shortcut that starts a dictation ends it here, and does nothing during transcription.
  useKeyboardShortcuts([
    getShortcutBinding("dictate", () => void (status !== "transcribing" && act("stop"))),
  ]);
  const cancelByKey = useEffectEvent(cancel);
  // Registered once; the effect event lets the listener see the current status without being added
  // anew on each render.
  useEffect(() => {
    const listen = (event: KeyboardEvent) => {
      if (event.key === "Escape" && !event.defaultPrevented) cancelByKey(event);
    };
    // Before a window that Escape would hide.
    window.addEventListener("keydown", listen, true);
    // The capture flag must match the one used when adding, or the listener would stay on the
    // window.
    return () => window.removeEventListener("keydown", listen, true);
  }, []);

  const { barHeight, button, icon } = sizes[size];
  return (
    <div ref={ref} className="flex min-w-0 flex-1 items-center justify-end gap-2">
      <div
        role="timer"
        aria-label={
          status === "transcribing" ? "Transcribing..." : `Dictating, ${recordingElapsedSeconds} seconds`
        }
        className="flex min-w-0 items-center justify-end gap-0.5 overflow-hidden text-icon-stroke"
        style={{ height: barHeight }}
      >
        {waveform.map((level, index) => (
          <span
            // biome-ignore lint/suspicious/noArrayIndexKey: a bar is its place.
            key={index}
            className="w-0.5 shrink-0 rounded-full bg-current"
            style={{ height: Math.max(SHORTEST_BAR, Math.round(level * barHeight)) }}
          />
        ))}
      </div>
      <Tooltip
        content={isBusy ? "Transcribing..." : "Stop dictation"}
        keyboardBinding={isBusy ? undefined : getShortcutBinding("dictate")}
        side={tooltipSide}
      >
        <Button
          variant="secondary"
          size={button}
          aria-label="Stop dictation"
          disabled={isBusy || isStarting}
          analyticsId="dictation-done"
          analyticsCategory={analyticsCategory}
          onClick={() => void act("stop")}
        >
          {action === "stop" ? (
            <Spinner size={icon} />
          ) : (
            <span className="size-2 rounded-[1.5px] bg-current" />
          )}
        </Button>
      </Tooltip>
      <Tooltip content={isBusy ? "Transcribing..." : "Send dictation"} side={tooltipSide}>
        <Button
          size={button}
          aria-label="Send dictation"
          disabled={isBusy || isStarting || !canSend}
          analyticsId="dictation-send"
          analyticsCategory={analyticsCategory}
          onClick={() => void act("send")}
          className={cn(sendButtonClasses)}
        >
          {action === "send" ? <Spinner size={icon} /> : <Icon name="IconArrowUp" size={icon} />}
        </Button>
      </Tooltip>
    </div>
  );
}

function Spinner({ size }: { readonly size: number }) {
  return <Icon name="IconLoader" size={size} className="animate-spin motion-reduce:animate-none" />;
}
