import { useQueryClient } from "@tanstack/react-query";
import { type KeyboardEvent, useState } from "react";
import type { Invitation } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { isValidEmailAddress } from "@/client/core/format/words";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import type { MemberRole } from "../member-roles";

/** The service takes no longer ones. */
const LONGEST_ADDRESS = 255;

/** An invitation as it is written, until it is sent. Then the next one can be written. */
export function useInvitationDraft(onSent: (invitation: Invitation) => void) {
  const isAdmin = isOrgAdmin(useSession().user);
  const [address, setAddress] = useState("");
  const [role, setRole] = useState<MemberRole>("member");
  const [problem, setProblem] = useState("");
  const queryClient = useQueryClient();
  const { mutate, isPending } = useApiMutation("post", "/invitations", {
    onSuccess({ data: invitation }) {
      // An address may hold signs that markdown would read.
      toastSuccess(`Invitation sent to ${invitation.email}`, {
        description: "They will receive an email with a link to join the organization.",
      });
      setAddress("");
      setRole("member");
      void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/invitations") });
      onSent(invitation);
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
  return {
    role,
    setRole,
    /** What is wrong with the address; empty when nothing is. */
    problem,
    canSend: isValid && !isPending,
    isSending: isPending,
    send,
    emailField: {
      type: "email",
      "aria-invalid": problem !== "",
      autoComplete: "off",
      maxLength: LONGEST_ADDRESS,
      // Not disabled: whoever presses Enter keeps the field for another try.
      readOnly: isPending,
      value: address,
      onChange: (event: { readonly target: { readonly value: string } }) => {
        setAddress(event.target.value);
        setProblem("");
      },
      onKeyDown: (event: KeyboardEvent) => {
        if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
        event.preventDefault();
        send();
      },
    },
  };
}
