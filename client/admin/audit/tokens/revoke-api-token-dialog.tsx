/*
 * Has the reader confirm that an API token is to be revoked, then deletes it. The caller holds the
 * token in question: passing one opens the dialog, and taking it away closes it. Whether the
 * request succeeds or fails, a toast says so and `onClose` follows.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { ApiToken } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";

interface RevokeApiTokenDialogProps {
  /** Open while there is one. */
  readonly token: ApiToken | undefined;
  /**
   * Has to set the caller's `token` back to undefined, as nothing else closes the dialog. It is
   * called on dismissal and again when a request has ended.
   */
  readonly onClose: () => void;
}

export function RevokeApiTokenDialog({ token, onClose }: RevokeApiTokenDialogProps) {
  // `token` is already undefined while the dialog closes; the name in the description is therefore
  // read from here.
  const named = useLastShown(token);
  const queryClient = useQueryClient();
  const revocation = useApiMutation("delete", "/api_tokens/{token_id}", {
    onSuccess: async () => {
      showSuccessToast("API token revoked");
      // Awaited, unlike after creation: `onSettled` waits for this promise, so the dialog closes
      // once the list has been brought up to date.
      await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/api_tokens") });
    },
    onError: (error) => void showErrorToast(error),
    onSettled: onClose,
  });
  return (
    <ConfirmDialog
      open={token !== undefined}
      onOpenChange={(open) => !open && onClose()}
      title="Revoke API token?"
      description={
        <>
          Any system using <strong className="font-semibold wrap-anywhere">{named?.name}</strong> will
          immediately lose access to the audit log. This cannot be undone.
        </>
      }
      confirmLabel="Revoke API token"
      variant="destructive"
      staysOpen
      isConfirmDisabled={revocation.isPending}
      analyticsId="audit-token-confirm-revoke"
      analyticsCategory="audit-log"
      onConfirm={() => token && revocation.mutate({ params: { path: { token_id: token.id } } })}
    />
  );
}
