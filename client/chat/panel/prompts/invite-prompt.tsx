/*
 * Shows a card that offers to invite a teammate by email, and sends the invitation when its button
 * is pressed. The state of the mutation drives the whole card: while it is pending the button is
 * disabled and shows a spinner, after success a chip takes the button's place, and after an error
 * the button can be pressed again.
 */
import { useQueryClient } from "@tanstack/react-query";
import { ChatPromptCard } from "@/client/chat/panel/cards/chat-prompt-card";
import { PromptStatusChip } from "@/client/chat/panel/cards/prompt-status-chip";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Spinner } from "@/client/kit/feedback/spinner";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";

interface InvitePromptProps {
  readonly email: string;
  readonly name?: string | undefined;
}

/** Proposes to invite somebody to the organization. */
export function InvitePrompt({ email, name }: InvitePromptProps) {
  const queryClient = useQueryClient();
  const invitation = useApiMutation("post", "/invitations", {
    onSuccess() {
      // The address is the assistant's text, so it isn't read as markdown.
      toastSuccess(`Invitation sent to ${email}`);
      // Marks the cached invitations as stale, so views that list them load the new one. The
      // refetch isn't waited for, so it doesn't hold up the success state.
      void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/invitations") });
    },
    onError: (error) => void showErrorToast(error),
  });
  // An empty name falls back to the address as well, which ?? would not do.
  const displayName = name || email;
  return (
    <ChatPromptCard
      ariaLabel={invitation.isSuccess ? `Invitation sent to ${displayName}` : `Invite ${displayName}`}
      icon={<Icon name="IconPeopleAdd" size={20} />}
      title="Invite teammate"
      subtitle={name ? `${name} · ${email}` : email}
    >
      {invitation.isSuccess ? (
        <PromptStatusChip>Invitation sent</PromptStatusChip>
      ) : (
        <Button
          variant="outline"
          size="sm"
          analyticsId="invite-from-chat"
          analyticsCategory="chat"
          disabled={invitation.isPending}
          onClick={() => invitation.mutate({ body: { email } })}
        >
          {invitation.isPending && <Spinner aria-label={undefined} />}
          Send invite
          <span className="sr-only"> to {displayName}</span>
        </Button>
      )}
    </ChatPromptCard>
  );
}
