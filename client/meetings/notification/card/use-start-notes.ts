/*
 * Sends the request to record and tracks it until the recording shows up or the wait runs out. The
 * request itself returns nothing, so success is read from the ongoing recording, matched by
 * calendar event id.
 */
import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";

/** A start that nobody heard of by then has failed, and may be tried again. */
const START_MS = 10_000;

/** Starts notes from a card, once. */
export function useStartNotes(item: NotificationItem) {
  // A card whose recording was started automatically begins as waiting, so its button can't ask a
  // second time.
  const [isAwaited, setAwaited] = useState("autoStartTriggered" in item && item.autoStartTriggered === true);
  const recorded = useOngoingRecording()?.calendarEvent?.id;
  const isRecording = item.type === "incoming-calendar-event" && item.calendarEvent.id === recorded;
  useEffect(() => {
    if (!isAwaited) return undefined;
    // Clears the wait for good. Left set, it would make the card look as if it were starting again
    // once the recording ended.
    if (isRecording) {
      setAwaited(false);
      return undefined;
    }
    const timer = setTimeout(() => setAwaited(false), START_MS);
    return () => clearTimeout(timer);
  }, [isAwaited, isRecording]);

  const isStarting = isAwaited && !isRecording;
  const startNotes = (transcriptionLanguage: string | null | undefined) => {
    // Covers presses that a disabled button doesn't stop, such as those on a meeting's link.
    if (isStarting || isRecording) return;
    appBridge.send("notification-window:record-clicked", {
      ...("calendarEvent" in item && { calendarEvent: item.calendarEvent }),
      ...("triggerProcess" in item && { triggerProcess: item.triggerProcess }),
      transcriptionLanguage,
    });
    setAwaited(true);
  };
  return { isStarting, isRecording, startNotes };
}
