/*
 * Merges the people connected to a canvas, its permissions and the event's guests into one row of
 * avatars. The live connection supplies who is there and who records; the recording of this
 * machine is added when it belongs to the same canvas. Recorders get a button that opens the
 * canvas, the others a plain avatar, and those who don't fit are counted in a chip before the
 * list. Whether somebody connected is recording is also reported to the parent, apart from what is
 * drawn.
 */
import { useEffect, useEffectEvent } from "react";
import type { CalendarEvent, Canvas, CurrentUser } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { AvatarGroupOverflowChip } from "@/client/kit/people/avatar-group-overflow";
import { avatarRing } from "@/client/kit/people/avatar-group-user";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCard } from "@/client/kit/people/user-hover-card";
import { TranscriptionLanguageSelector } from "@/client/meetings/pill/recording/transcription-language-selector";
import { RecordingBarsIndicator } from "@/client/meetings/recording/recording-bars-indicator";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { listParticipants, type Participant, splitParticipants } from "./card-participants";
import { useCanvasVisitors } from "./use-canvas-visitors";

const BARS = 5;

interface NotificationParticipantsProps {
  readonly calendarEvent: CalendarEvent;
  readonly canvas: Canvas;
  readonly user: CurrentUser;
  /** This machine's, on whichever canvas. */
  readonly ongoingRecording: RecordingData | null;
  readonly onOpenCanvas: () => void;
  readonly onLanguageMenuOpenChange: (isOpen: boolean) => void;
  /** Somebody in the canvas takes notes already, or no longer does. */
  readonly onRecordedChange: (isRecorded: boolean) => void;
}

/** Who takes part in a meeting: those who record stand out, those who are away are dim. */
export function NotificationParticipants({
  calendarEvent: { guests },
  canvas,
  user,
  ongoingRecording,
  onOpenCanvas,
  onLanguageMenuOpenChange,
  onRecordedChange,
}: NotificationParticipantsProps) {
  // Calling this also joins the canvas's live connection for as long as the row is mounted.
  const connected = useCanvasVisitors(canvas);
  // Looks at connected people only, so a recording known just to this machine doesn't count until
  // the connection shows it.
  const isRecorded = connected.some(({ isRecordingSince }) => isRecordingSince);
  // The effect event calls the latest callback without being a dependency, so a parent that passes
  // a new function on each render causes no further reports.
  const report = useEffectEvent(onRecordedChange);
  // Runs on mount as well, so the parent hears a first false when nobody records, and then one
  // call per change.
  useEffect(() => report(isRecorded), [isRecorded]);

  // A recording on another canvas is treated as none: it must not mark the user as recording in
  // this meeting.
  const recordingHere = ongoingRecording?.canvasId === canvas.id ? ongoingRecording : null;
  const participants = listParticipants({
    connected,
    permissions: canvas.permissions,
    guests,
    recorderId: recordingHere ? user.id : undefined,
  });
  const { shown, hiddenCount } = splitParticipants(participants);
  // This comes after the hooks, so the report above is still made when there is nobody to draw.
  if (shown.length === 0) return null;
  return (
    <div className="flex min-w-0 items-center gap-1">
      {hiddenCount > 0 && (
        <AvatarGroupOverflowChip
          count={hiddenCount}
          interactive={false}
          role="img"
          aria-label={`${hiddenCount} more participants`}
          className="opacity-75 shadow-none!"
        />
      )}
      <ul aria-label="Participants" className="flex min-w-0 items-center -space-x-1.5">
        {shown.map((participant) => {
          // Null for everybody but the user, and for the user too when this machine isn't
          // recording this canvas. Somebody who records from elsewhere thus gets the chip without
          // the language selector, which needs the local recording data.
          const ownRecording = participant.userId === user.id ? recordingHere : null;
          // Dimming concerns this branch only; a recorder's chip is drawn at full strength whether
          // or not the person is connected.
          if (!participant.isRecording) {
            return (
              <li key={participant.key} className="flex">
                <ParticipantAvatar participant={participant} isDim={!participant.isConnected} />
              </li>
            );
          }
          return (
            <li key={participant.key} data-no-drag className="flex min-w-0 items-center pl-2.5 first:pl-0">
              <RecorderChip participant={participant} isHere={ownRecording !== null} onOpen={onOpenCanvas} />
              {ownRecording && (
                <TranscriptionLanguageSelector
                  recording={ownRecording}
                  contentSide="bottom"
                  onOpenChange={onLanguageMenuOpenChange}
                />
              )}
            </li>
          );
        })}
      </ul>
    </div>
  );
}

interface ParticipantAvatarProps {
  readonly participant: Participant;
  readonly isDim: boolean;
}

/**
 * The participant's key also picks the fallback colour, here and in the recorder chip, so the same
 * person keeps it when a recording starts or ends.
 */
function ParticipantAvatar({ participant, isDim }: ParticipantAvatarProps) {
  const { userId, displayName: name, email, avatarUrl, key } = participant;
  return (
    <UserHoverCard userId={userId} profilePictureUrl={avatarUrl} {...{ name, email }}>
      <UserAvatar
        size="lg"
        src={avatarUrl}
        fullName={name}
        fallbackColorKey={key}
        // Only the picture is dim: what lies under it must not show through.
        imageClassName={cn(isDim && "opacity-50")}
        fallbackClassName={cn(isDim && "opacity-50")}
        className="bg-popover"
        style={avatarRing("var(--color-popover)")}
      />
    </UserHoverCard>
  );
}

interface RecorderChipProps {
  readonly participant: Participant;
  /** This machine's own recording, whose sound it knows. */
  readonly isHere: boolean;
  readonly onOpen: () => void;
}

/**
 * The label on the button already names the person, so the picture inside has an empty alt text
 * and isn't read out a second time.
 */
function RecorderChip({ participant: { displayName, avatarUrl, key }, isHere, onOpen }: RecorderChipProps) {
  return (
    <Button
      variant="outline"
      size="xs"
      className="gap-1.5 rounded-full py-0 pr-2 pl-0.5"
      aria-label={`${displayName} is recording. Open the canvas`}
      analyticsId="navigate-to-canvas"
      analyticsCategory="notification-window"
      onClick={onOpen}
    >
      <UserAvatar size="md" src={avatarUrl} fullName={displayName} alt="" fallbackColorKey={key} />
      <span className="flex h-3 w-3.5 items-center">
        <RecordingBarsIndicator barsCount={BARS} isHere={isHere} />
      </span>
    </Button>
  );
}
