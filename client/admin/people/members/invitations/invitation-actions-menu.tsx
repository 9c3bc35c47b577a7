/*
 * Gives an invitation a menu with a single action: revoking it while it is pending, otherwise
 * sending it again. People who may not change the invitation see the button disabled, with the
 * reason. Either action writes the expected state into the cached list at once and has the
 * invitations read again after it succeeded. Failures are told in a toast.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Invitation } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { mayInvite } from "./invite-rules";

export const INVITATIONS_CATEGORY = "invitations";

interface InvitationProps {
  readonly invitation: Invitation;
}

/** Takes an invitation back while it waits, or sends one again. */
export function InvitationActionsMenu({ invitation }: InvitationProps) {
  const { user } = useSession();
  // Admins may change every invitation. Others who may invite are limited to those for the role
  // "member", so an invitation for a different role stays disabled for them.
  const mayChange = isOrgAdmin(user) || (mayInvite(user) && invitation.role === "member");
  return (
    <DisabledReason reason={mayChange ? null : "Only admins can change this invitation"}>
      <DropdownMenu>
        <DropdownMenuTrigger
          size="iconXs"
          disabled={!mayChange}
          aria-label={`Actions for ${invitation.email}`}
          analyticsId="invitation-actions"
          analyticsCategory={INVITATIONS_CATEGORY}
        >
          <Icon name="IconDotGrid1x3Horizontal" />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <InvitationAction invitation={invitation} />
        </DropdownMenuContent>
      </DropdownMenu>
    </DisabledReason>
  );
}

function InvitationAction({ invitation }: InvitationProps) {
  // The list shows the change before the menu has faded.
  const [wasPending] = useState(invitation.state === "pending");
  // The choice rests on the state at the time this was mounted. Revoking turns the cached state
  // from "pending" to "revoked" straight away, and reading it afresh would swap "Revoke" for
  // "Resend" in a menu that is still closing.
  return wasPending ? <RevokeItem invitation={invitation} /> : <ResendItem invitation={invitation} />;
}

function RevokeItem({ invitation }: InvitationProps) {
  const readAgain = useReadInvitationsAgain();
  const { mutate } = useApiMutation("delete", "/invitations/{invitation_id}", {
    // Shown before the server agrees, so the badge in the table changes with the click.
    showAtOnce: () => [stateChange(invitation, "revoked")],
    onSuccess() {
      showSuccessToast("Invitation revoked successfully");
      readAgain();
    },
    onError: (error) => void showErrorToast(error),
  });
  return (
    <DropdownMenuItem
      variant="danger"
      onSelect={() => mutate({ params: { path: { invitation_id: invitation.id } } })}
      analyticsId="revoke-invitation"
      analyticsCategory={INVITATIONS_CATEGORY}
    >
      Revoke
    </DropdownMenuItem>
  );
}

function ResendItem({ invitation }: InvitationProps) {
  const readAgain = useReadInvitationsAgain();
  const navigateFromHere = useNavigateFromHere();
  const { mutate } = useApiMutation("post", "/invitations", {
    showAtOnce: () => [stateChange(invitation, "pending")],
    // Called when the request starts, not when it ends. What it returns arrives in onSuccess as
    // the third argument and does the navigation there.
    onMutate: () => navigateFromHere(),
    onSuccess(_, __, navigate) {
      showSuccessToast("Invitation resent successfully");
      readAgain();
      // Leads to the tab with the invitees, where the invitation stands as pending again.
      void navigate({ to: "/settings/org/members", search: { tab: "invitees" } });
    },
    onError: (error) => void showErrorToast(error),
  });
  return (
    <DropdownMenuItem
      // Without a role it keeps the one that it had.
      onSelect={() => mutate({ body: { email: invitation.email } })}
      analyticsId="resend-invitation"
      analyticsCategory={INVITATIONS_CATEGORY}
    >
      Resend
    </DropdownMenuItem>
  );
}

/**
 * Copies the cached invitation and replaces its state alone, so the row keeps email, role and date
 * until the list is read again.
 */
function stateChange({ id }: Invitation, state: string) {
  return recordChange(apiQueryKey("get", "/invitations"), id, (shown) => ({ ...shown, state }));
}

function useReadInvitationsAgain(): () => void {
  const queryClient = useQueryClient();
  // The key names neither page nor search text, since a changed invitation may stand in more than
  // one of the cached answers.
  return () => void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/invitations") });
}
