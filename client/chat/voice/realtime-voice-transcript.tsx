/*
 * Shows the spoken lines it is given as a small scrolling log and, when they change, moves the box
 * to its end so that the newest words stay in view.
 */
import { useLayoutEffect, useRef } from "react";
import { cn } from "@/client/kit/cn";
import type { RealtimeTranscriptEntry } from "./voice-transcript";

interface RealtimeVoiceTranscriptProps {
  readonly entries: readonly RealtimeTranscriptEntry[];
}

/** The last words of a voice session, above the composer. */
export function RealtimeVoiceTranscript({ entries }: RealtimeVoiceTranscriptProps) {
  const box = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies(entries): what was said last is to be seen.
  useLayoutEffect(() => {
    // Runs before the browser paints, so a new line doesn't first appear cut off. React compares
    // the entries by reference, so the box follows only when a new array is passed.
    box.current?.scrollTo({ top: box.current.scrollHeight });
  }, [entries]);
  return (
    <div
      ref={box}
      role="log"
      aria-label="Voice transcript"
      aria-live="polite"
      className="posthog-sensitive max-h-24 space-y-1 overflow-y-auto rounded-lg border border-border bg-elevation-1 px-3 py-2 text-sm"
    >
      {entries.map(({ id, role, text }) => (
        <p key={id} className={cn(role === "user" && "text-muted-foreground")}>
          <span className="sr-only">{role === "user" ? "You: " : "Korvel: "}</span>
          {text}
        </p>
      ))}
    </div>
  );
}
