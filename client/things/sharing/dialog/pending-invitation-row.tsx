/*
 * Shows one invitation with its level, and as detail either how far it has got or a button to send
 * it. The button only reports the address; the text changes once the parent says that the address
 * is queued. An invitation that isn't mutable gets neither the button nor the menu.
 */
import { DateTime } from "luxon";
import type { CanvasPermission, PermissionLevel } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { GrantRow } from "@/client/things/sharing/grants/grant-row";
import { LevelMenu, ReadOnlyPermissionLevel } from "@/client/things/sharing/grants/permission-level";
import { READ_OR_WRITE, SHARE_CATEGORY } from "./canvas-levels";

interface PendingInvitationRowProps {
  readonly permission: CanvasPermission;
  /** The next save sends its e-mail. */
  readonly isInvitationQueued: boolean;
  readonly updatePendingInvitationPermission: (email: string, level: PermissionLevel | null) => void;
  readonly sendInvitation: (email: string) => void;
}

/** Somebody who was invited by e-mail and has no account yet. */
export function PendingInvitationRow({
  permission,
  isInvitationQueued,
  updatePendingInvitationPermission: update,
  sendInvitation,
}: PendingInvitationRowProps) {
  // The default covers an entry without a level, which then reads as viewer.
  const { email, permission_level: level = "viewer", invitation_sent_at: sentAt, mutable } = permission;
  // The address is what both callbacks are given, so without it there is nothing to act on.
  if (!email) return null;
  // Being queued comes before an earlier sending, because it tells what the next save will do.
  // Only null, for neither queued nor sent, makes room for the button.
  const state = isInvitationQueued
    ? "Invitation will be sent"
    : sentAt
      ? `Invited ${timeSince(sentAt)}`
      : null;
  return (
    <GrantRow
      icon="IconPeopleAdd"
      name={email}
      detail={state ?? (mutable && <SendInvitationButton onClick={() => sendInvitation(email)} />)}
    >
      {mutable ? (
        <LevelMenu
          level={level}
          levels={READ_OR_WRITE}
          onChange={(next) => update(email, next)}
          onRemove={() => update(email, null)}
          triggerId="edit-pending-invitation"
          removeId="remove-pending-invitation"
          analyticsCategory={SHARE_CATEGORY}
        />
      ) : (
        <ReadOnlyPermissionLevel level={level} />
      )}
    </GrantRow>
  );
}

function SendInvitationButton({ onClick }: { readonly onClick: () => void }) {
  return (
    <Tooltip content="Send email invitation to join canvas">
      <Button
        variant="outline"
        size="xxs"
        analyticsId="send-pending-invitation"
        analyticsCategory={SHARE_CATEGORY}
        onClick={onClick}
      >
        Send invitation
      </Button>
    </Tooltip>
  );
}

/** Such as "2 days ago". The service's clock may be a little ahead. */
function timeSince(time: string): string {
  // Read once, so the cap, the one-minute check and the text all refer to the same instant.
  const now = DateTime.now();
  // A time ahead of this clock is cut back to now: 30 seconds ahead becomes a difference of 0 and
  // reads "just now", not "in 30 seconds".
  const sent = DateTime.min(DateTime.fromISO(time), now);
  // 59 seconds is just under one minute and still reads "just now"; from 60 seconds on, Luxon
  // words it. Its toRelative may return null, hence the empty string.
  return now.diff(sent).as("minutes") < 1 ? "just now" : (sent.toRelative({ base: now }) ?? "");
}
