/*
 * Draws the line that marks where the assistant was stopped, with the clock time and, in a shared
 * chat, who did it.
 */
import { DateTime } from "luxon";
import type { User } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { MarkerLine } from "./marker-line";
import { formatClockTime } from "./relative-time";

interface InterruptedMarkerProps {
  readonly interruptedAt: string;
  readonly user: User | null | undefined;
  readonly isSharedChat: boolean;
}

/** Tells that somebody stopped the assistant at this point of the chat. */
export function InterruptedMarker({ interruptedAt, user, isSharedChat }: InterruptedMarkerProps) {
  // An offset in the ISO text is converted to the local zone before the time is written.
  const time = formatClockTime(DateTime.fromISO(interruptedAt), useUses24HourClock());
  // Empty in a private chat or without a full name, so the line ends after the time.
  const by = isSharedChat && user?.full_name ? ` by ${user.full_name}` : "";
  return (
    <MarkerLine>
      Chat was interrupted at {time}
      {by}
    </MarkerLine>
  );
}
