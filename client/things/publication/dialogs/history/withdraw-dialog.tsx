/*
 * Asks for confirmation and an optional reason, then withdraws one pending submission. The
 * publication prop is both the subject and the switch that opens the dialog. A withdrawal that
 * succeeds closes it. One that fails leaves it open with a toast, so the reason isn't lost, and in
 * both cases the publications are loaded again.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { AgentTemplatePublication } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";
import { ReasonField } from "@/client/things/publication/dialogs/reason-field";
import { invalidatePublicationQueries } from "@/client/things/publication/invalidate-publication-queries";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";
import { useOpeningState } from "@/client/things/publication/use-opening-state";

interface WithdrawDialogProps {
  /** Open while there is one. */
  readonly publication: AgentTemplatePublication | null;
  readonly onClose: () => void;
}

/** Takes a submission back before somebody has decided on it. */
export function WithdrawDialog({ publication, onClose }: WithdrawDialogProps) {
  const queryClient = useQueryClient();
  const isOpen = publication !== null;
  // The title takes the version from here, because publication is null as soon as the dialog is
  // told to close.
  const shown = useLastShown(publication);
  // Tied to the opening, as this component stays mounted between two withdrawals. With a plain
  // useState the reason typed for one version would still be there for the next.
  const [reason, setReason] = useOpeningState(isOpen, "");
  const withdraw = useApiMutation("post", "/agent_templates/publications/{publication_id}/withdraw", {
    onSuccess() {
      onClose();
      showSuccessToast("Submission withdrawn");
    },
    onError: (error) => showErrorToast(error),
    // It may have been decided on in the meantime.
    onSettled: () => void invalidatePublicationQueries(queryClient),
  });
  return (
    <ConfirmDialog
      open={isOpen}
      onOpenChange={onClose}
      title={`Withdraw version ${shown?.version ?? ""}?`}
      description="Nobody reviews it anymore. A version that is live stays live."
      confirmLabel="Withdraw"
      variant="destructive"
      staysOpen
      className="sm:max-w-md"
      isLocked={withdraw.isPending}
      onConfirm={() => {
        // There is nothing to withdraw once the dialog has been told to close.
        if (!publication) return;
        const path = { publication_id: publication.id };
        // A reason of nothing but spaces is sent as null, not as an empty text.
        withdraw.mutate({ params: { path }, body: { reason: reason.trim() || null } });
      }}
      analyticsId="withdraw-agent-template-publication-confirm"
      analyticsCategory={PUBLISHING_CATEGORY}
    >
      <ReasonField value={reason} onChange={setReason} disabled={withdraw.isPending} />
    </ConfirmDialog>
  );
}
