/*
 * Shows one line that asks to invite people again, with a button that does it. The button saves
 * the canvas's permissions, and the state of that save drives the rest: the button is disabled
 * while it runs, the wording changes when it succeeds, and four seconds later the parent is told.
 * After a failure the row is as before and can be used again.
 */
import { useEffect, useEffectEvent } from "react";
import type { Canvas } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useSaveCanvasPermissions } from "@/client/things/sharing/model/save-canvas-permissions";
import { invitedNames } from "./pending-invitations";

/** Long enough to read that it worked. */
const SENT_MS = 4000;

interface PendingInvitesRowProps {
  /** At least one address. */
  readonly emails: readonly string[];
  readonly canvas: Canvas;
  readonly onInvitesSent: () => void;
}

/** Offers to invite people again who haven't come to the canvas. */
export function PendingInvitesRow({ emails, canvas, onInvitesSent }: PendingInvitesRowProps) {
  const { mutate, isPending, isSuccess } = useSaveCanvasPermissions(canvas.id);
  // Lets the timer call the parent's latest callback, while a render in between doesn't start the
  // four seconds anew.
  const finish = useEffectEvent(onInvitesSent);
  useEffect(() => {
    if (!isSuccess) return undefined;
    const timer = setTimeout(() => finish(), SENT_MS);
    // If the row goes away first, the parent isn't told any more.
    return () => clearTimeout(timer);
  }, [isSuccess]);

  // Three addresses a, b and c give the text "a and " and the label "2 others", whose tooltip
  // reads "b and c".
  const { text, others } = invitedNames(emails);
  const names = (
    <>
      {text}
      {others && (
        <Tooltip content={others.list}>
          <span className="underline decoration-dotted underline-offset-2">{others.label}</span>
        </Tooltip>
      )}
    </>
  );
  return (
    <div className="flex items-center gap-3 text-secondary-foreground text-xs">
      <p role="status" className="wrap-anywhere min-w-0 flex-1">
        {isSuccess ? (
          <>
            {emails.length === 1 ? "Invite" : "Invites"} sent to {names}
          </>
        ) : (
          <>Invite {names} to view notes and collaborate on this canvas</>
        )}
      </p>
      <Button
        variant="outline"
        size="xs"
        disabled={isPending || isSuccess}
        analyticsId="send-invitations"
        analyticsCategory="notification-window"
        onClick={() =>
          mutate({
            // The list of grantees is handed back unchanged: this save is about the invitations
            // alone.
            applyTo: (list) => list,
            notify: false,
            // Limited to the addresses this row names, so other pending invitations on the canvas
            // aren't sent again.
            sendsInvitation: (email) => emails.includes(email),
          })
        }
      >
        {isSuccess ? (
          <>
            <Icon name="IconCheckmark2" size={12} />
            Sent
          </>
        ) : (
          "Send invite"
        )}
      </Button>
    </div>
  );
}
