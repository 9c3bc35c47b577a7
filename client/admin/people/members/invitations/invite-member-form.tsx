/*
 * Draws the inside of the dialog that invites one person by email, with a role choice for admins
 * and a note about allowed domains. The draft hook owns the address, the role and the error text:
 * its field props are spread into the input, and the button calls the same send that Enter in the
 * field reaches. Once the service has accepted, the hook resets the draft and calls onSent, so
 * closing the dialog is left to the caller.
 */
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import {
  DialogClose,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { InviteRoleSelect } from "../invite-role-select";
import { useInvitationDraft } from "./use-invitation-draft";

const CATEGORY = "org-members";
/**
 * The input refers to this id only while the alert is drawn, as it would otherwise point at
 * nothing.
 */
const ERROR_ID = "invite-members-email-error";

/** What the dialog holds. */
export function InviteMemberForm({ onSent }: { readonly onSent: () => void }) {
  // Only an explicit permission for external domains hides the domain note, so it also shows while
  // there is no user or no organization.
  const { user } = useSession();
  // An empty or malformed address makes canSend false and disables the button. Enter still calls
  // send, and that is how the message about such an address appears.
  const { role, setRole, problem, canSend, isSending, send, emailField } = useInvitationDraft(onSent);
  return (
    <>
      <DialogHeader>
        <DialogTitle>Invite a member</DialogTitle>
        <DialogDescription>
          They will receive an email with a link to join the organization.
        </DialogDescription>
      </DialogHeader>
      <div className="flex flex-col gap-2">
        <div className="flex gap-2">
          <Input
            {...emailField}
            id="invite-members-email-input"
            placeholder="Email"
            aria-label="Email"
            aria-describedby={problem ? ERROR_ID : undefined}
            analyticsId="invite-members-email-input"
            analyticsCategory={CATEGORY}
            className="flex-1"
          />
          {isOrgAdmin(user) && (
            <InviteRoleSelect
              value={role}
              onValueChange={setRole}
              disabled={isSending}
              analyticsId="invite-members-role-select"
              analyticsCategory={CATEGORY}
              className="w-28"
            />
          )}
        </div>
        {problem && (
          <p id={ERROR_ID} role="alert" className="text-destructive text-sm">
            {problem}
          </p>
        )}
        {!user?.organization?.allow_external_domain_membership_invites && <DomainRule />}
      </div>
      <DialogFooter>
        <DialogClose variant="outline">Cancel</DialogClose>
        <Button
          size="sm"
          disabled={!canSend}
          // It keeps the focus for another try.
          focusableWhenDisabled
          onClick={send}
          analyticsId="invite-members-button"
          analyticsCategory={CATEGORY}
        >
          {isSending && <Icon name="IconLoader" size={14} className="animate-spin" />}
          {isSending ? "Inviting..." : "Invite"}
        </Button>
      </DialogFooter>
    </>
  );
}

/**
 * Only informs: nothing in this form compares the address with the verified domains.
 */
function DomainRule() {
  return (
    <p className="text-pretty text-secondary-foreground text-sm">
      Per your organization's settings, only emails matching your verified domains can be invited.{" "}
      <AppLink
        to="/settings/org/security"
        className="inline text-sm"
        analyticsId="invite-members-security-settings-link"
        analyticsCategory={CATEGORY}
      >
        Change in security settings
      </AppLink>
      .
    </p>
  );
}
