/*
 * Lays out the fields for inviting a coworker by email and role, while `useInvitationDraft` holds
 * the draft, judges it and sends it. The form keeps no state: it spreads the hook's field props
 * into the input, ties the role to the select and shows `problem` below. `onSent` goes straight to
 * the hook, which hands over the invitation.
 */
import type { Invitation } from "@/api/types";
import { useInvitationDraft } from "@/client/admin/people/members/invitations/use-invitation-draft";
import { InviteRoleSelect } from "@/client/admin/people/members/invite-role-select";
import { Button } from "@/client/kit/buttons/button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";

const EMAIL_ID = "onboarding-coworker-email";
/**
 * Links the message to the field. The field refers to it only while there is a problem, because
 * the paragraph doesn't exist otherwise.
 */
const ERROR_ID = "onboarding-coworker-email-error";

/** Invites one coworker after another. */
export function InviteCoworkerForm({ onSent }: { readonly onSent: (invitation: Invitation) => void }) {
  const { role, setRole, problem, canSend, isSending, send, emailField } = useInvitationDraft(onSent);
  // `emailField` is spread first, so the id and the other props written after it win. Input and
  // role select share one border through the negative margin, and the focused input is raised so
  // that its ring isn't covered. The role can't be changed while an invitation is being sent.
  return (
    <div className="grid gap-2">
      <Label htmlFor={EMAIL_ID}>Coworker email</Label>
      <div className="flex flex-wrap items-start gap-2">
        <div className="grid min-w-0 flex-1 basis-72 gap-2">
          <div className="flex">
            <Input
              {...emailField}
              id={EMAIL_ID}
              placeholder="name@company.com"
              aria-describedby={problem ? ERROR_ID : undefined}
              analyticsId="onboarding-invite-coworkers-email"
              analyticsCategory="onboarding"
              className="flex-1 rounded-e-none focus-visible:z-1"
            />
            <InviteRoleSelect
              value={role}
              onValueChange={setRole}
              disabled={isSending}
              analyticsId="onboarding-invite-coworkers-role"
              analyticsCategory="onboarding"
              className="-ms-px w-28 rounded-s-none"
            />
          </div>
          {problem && (
            <p id={ERROR_ID} role="alert" className="text-destructive text-sm">
              {problem}
            </p>
          )}
        </div>
        <Button
          size="sm"
          disabled={!canSend}
          // It keeps the focus for another try.
          focusableWhenDisabled
          onClick={send}
          analyticsId="onboarding-invite-coworkers-submit"
          analyticsCategory="onboarding"
          className="h-9"
        >
          {isSending && <Spinner aria-label={undefined} className="text-current" />}
          Invite member
        </Button>
      </div>
    </div>
  );
}
