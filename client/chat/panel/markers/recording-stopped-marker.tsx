/*
 * Draws the line that marks where a recording ended; the wording comes from a shared formatter,
 * given the time, the clock style and perhaps a name.
 */
import type { User } from "@/api/types";
import { formatRecordingStoppedLabel } from "@/client/chat/store/recording-messages";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { MarkerLine } from "./marker-line";

interface RecordingStoppedMarkerProps {
  readonly stoppedAt: string;
  readonly user: User | null | undefined;
  readonly isSharedChat: boolean;
}

/** A recording ended here, and the assistant was asked to work through it. */
export function RecordingStoppedMarker({ stoppedAt, user, isSharedChat }: RecordingStoppedMarkerProps) {
  // A private chat passes no name, even when the user is known.
  const name = isSharedChat ? user?.full_name : undefined;
  return (
    <MarkerLine>
      <span className="truncate">{formatRecordingStoppedLabel(stoppedAt, useUses24HourClock(), name)}</span>
    </MarkerLine>
  );
}
