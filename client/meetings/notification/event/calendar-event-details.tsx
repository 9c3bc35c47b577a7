import { useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useUserFeatures } from "@/client/core/features/features-store";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { useSession } from "@/client/core/session/session";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";
import { NotificationParticipants } from "./notification-participants";
import { invitationsToResend } from "./pending-invitations";
import { PendingInvitesRow } from "./pending-invites-row";
import { useCalendarEventCanvas } from "./use-calendar-event-canvas";

/** Most windows show cards without it. */
const chat = lateModule(() => import("./notification-chat"));

export interface CalendarEventDetailsProps {
  readonly item: NotificationItem;
  readonly isChatDisabled: boolean;
  readonly onMenuOpenChange: (isOpen: boolean) => void;
  /** Somebody in the meeting's canvas takes notes already, or no longer does. */
  readonly onRecordedChange: (isRecorded: boolean) => void;
}

/** What a meeting's card shows once the meeting has a canvas: its people, invitations and a chat about it. */
export function CalendarEventDetails({
  item,
  isChatDisabled,
  onMenuOpenChange,
  onRecordedChange,
}: CalendarEventDetailsProps) {
  const { calendarEvent, canvas } = useCalendarEventCanvas(item);
  const { user } = useSession();
  const ongoingRecording = useOngoingRecording();
  // Until then it isn't known whether cards are stacked, and a chat would be made for nothing.
  const isChatPossible = useUserFeatures() !== null && !isChatDisabled;
  /** Kept while they are being sent: by then the canvas has none that wait. */
  const [offered, setOffered] = useState<readonly string[] | "sent">();
  if (!calendarEvent || !canvas || !user) return null;

  const emails = offered ?? invitationsToResend(canvas.permissions, Date.now());
  if (offered === undefined && emails.length > 0) setOffered(emails);
  const openCanvas = () => appBridge.send("notification-window:navigate", { href: `/m/${canvas.id}` });
  return (
    <div className="mt-3 flex flex-col gap-3">
      <NotificationParticipants
        {...{ calendarEvent, canvas, user, ongoingRecording, onRecordedChange }}
        onOpenCanvas={openCanvas}
        onLanguageMenuOpenChange={onMenuOpenChange}
      />
      {emails !== "sent" && emails.length > 0 && (
        <PendingInvitesRow emails={emails} canvas={canvas} onInvitesSent={() => setOffered("sent")} />
      )}
      {isChatPossible && <LateChat canvas={canvas} onOpenCanvas={openCanvas} />}
    </div>
  );
}

function LateChat(props: Parameters<typeof import("./notification-chat")["NotificationChat"]>[0]) {
  const module = useLateModule(chat);
  return module && <module.NotificationChat {...props} />;
}
