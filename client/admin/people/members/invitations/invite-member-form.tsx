import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { isValidEmailAddress } from "@/client/core/format/words";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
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
import type { MemberRole } from "../member-roles";

const CATEGORY = "org-members";
const ERROR_ID = "invite-members-email-error";

/** What the dialog holds. */
export function InviteMemberForm({ onSent }: { readonly onSent: () => void }) {
  const { user } = useSession();
  const isAdmin = isOrgAdmin(user);
  const [address, setAddress] = useState("");
  const [role, setRole] = useState<MemberRole>("member");
  const [problem, setProblem] = useState("");
  const queryClient = useQueryClient();
  const { mutate, isPending } = useApiMutation("post", "/invitations", {
    onSuccess(_answer, variables) {
      // An address may hold signs that markdown would read.
      toastSuccess(`Invitation sent to ${variables?.body.email}`, {
        description: "They will receive an email with a link to join the organization.",
      });
      void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/invitations") });
      onSent();
    },
    onError: (error) => void showErrorToast(error),
  });

  const email = address.trim();
  const isValid = isValidEmailAddress(email);
  const send = () => {
    if (isPending) return;
    if (!isValid) return setProblem(email ? "Enter a valid email address" : "Email is required");
    setProblem("");
    mutate({ body: { email, role: isAdmin ? role : "member" } });
  };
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
            id="invite-members-email-input"
            type="email"
            placeholder="Email"
            aria-label="Email"
            aria-invalid={problem !== ""}
            aria-describedby={problem ? ERROR_ID : undefined}
            autoComplete="off"
            maxLength={255}
            // Not disabled: whoever presses Enter keeps the field for another try.
            readOnly={isPending}
            value={address}
            onChange={(event) => {
              setAddress(event.target.value);
              setProblem("");
            }}
            onKeyDown={(event) => {
              if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
              event.preventDefault();
              send();
            }}
            analyticsId="invite-members-email-input"
            analyticsCategory={CATEGORY}
            className="flex-1"
          />
          {isAdmin && (
            <InviteRoleSelect
              value={role}
              onValueChange={setRole}
              disabled={isPending}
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
          disabled={isPending || !isValid}
          // It keeps the focus for another try.
          focusableWhenDisabled
          onClick={send}
          analyticsId="invite-members-button"
          analyticsCategory={CATEGORY}
        >
          {isPending && <Icon name="IconLoader" size={14} className="animate-spin" />}
          {isPending ? "Inviting..." : "Invite"}
        </Button>
      </DialogFooter>
    </>
  );
}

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
