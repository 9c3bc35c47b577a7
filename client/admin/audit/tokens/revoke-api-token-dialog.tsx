import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { ApiToken } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from "@/client/kit/overlays/alert-dialog";

interface RevokeApiTokenDialogProps {
  /** Open while there is one. */
  readonly token: ApiToken | undefined;
  readonly onClose: () => void;
}

export function RevokeApiTokenDialog({ token, onClose }: RevokeApiTokenDialogProps) {
  // A dialog that fades still names its token.
  const [named, setNamed] = useState(token);
  if (token && token !== named) setNamed(token);
  const queryClient = useQueryClient();
  const revocation = useApiMutation("delete", "/api_tokens/{token_id}", {
    onSuccess: async () => {
      showSuccessToast("API token revoked");
      await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/api_tokens") });
    },
    onError: (error) => void showErrorToast(error),
    onSettled: onClose,
  });
  return (
    <AlertDialog open={token !== undefined} onOpenChange={(open) => !open && onClose()}>
      <AlertDialogContent>
        <AlertDialogHeader>
          <AlertDialogTitle>Revoke API token?</AlertDialogTitle>
          <AlertDialogDescription>
            Any system using <strong className="font-semibold wrap-anywhere">{named?.name}</strong> will
            immediately lose access to the audit log. This cannot be undone.
          </AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel>Cancel</AlertDialogCancel>
          <AlertDialogAction
            variant="destructive"
            disabled={revocation.isPending}
            analyticsId="audit-token-confirm-revoke"
            analyticsCategory="audit-log"
            onClick={(event) => {
              event.preventDefault();
              if (token) revocation.mutate({ params: { path: { token_id: token.id } } });
            }}
          >
            Revoke API token
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
