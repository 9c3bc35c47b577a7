/*
 * Asks for confirmation, then takes a listing off the Marketplace, with an optional reason and a
 * choice about the copies that others have installed. The installers are looked up for the
 * listing, and confirming waits until that is done. One mutation carries the request: success
 * refreshes the queries, closes the dialog and may navigate, while failure shows the error and
 * fetches the publications again.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import {
  type InstallerCopies,
  InstallerCopiesChoice,
} from "@/client/things/publication/installers/installer-copies-choice";
import { useInstallers } from "@/client/things/publication/installers/use-installers";
import { invalidatePublicationQueries } from "@/client/things/publication/invalidate-publication-queries";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";
import type { PublishingDialogProps } from "@/client/things/publication/use-marketplace-publishing";
import { useOpeningState } from "@/client/things/publication/use-opening-state";
import { ReasonField } from "./reason-field";

interface UnpublishDialogProps extends PublishingDialogProps {
  /** For what the dialog stands over. */
  readonly onUnpublished?: () => void;
}

/** Takes a listing off the Marketplace. */
export function UnpublishDialog({
  publications: { canvas, listingCanvasId, refetch },
  open,
  onOpenChange,
  navigateAfterUnpublish,
  onUnpublished,
}: UnpublishDialogProps) {
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  const [reason, setReason] = useOpeningState(open, "");
  const [copies, setCopies] = useOpeningState<InstallerCopies>(open, "keep");
  const { installerUserIds, isChecking } = useInstallers(listingCanvasId, open);
  // The choice counts only while there are installers. With an empty list it isn't shown, the
  // button says just "Unpublish", and the request doesn't mention copies.
  const deletesCopies = installerUserIds.length > 0 && copies === "delete";
  // A template leads back to the automation it was made from; any other canvas is itself the
  // source. Without a source id, navigation goes to the Marketplace instead.
  const sourceId = canvas.canvas_type === "agent_template" ? canvas.listing_source_canvas_id : canvas.id;

  const unpublish = useApiMutation("post", "/agent_templates/{canvas_id}/unpublish", {
    // What this returns reaches onSuccess as its third argument, so the navigation function is
    // taken when the request starts and not when it ends.
    onMutate: () => navigateFromHere(),
    onSuccess(_, __, navigate) {
      void invalidatePublicationQueries(queryClient);
      onOpenChange(false);
      onUnpublished?.();
      showSuccessToast("Marketplace listing unpublished");
      if (!navigateAfterUnpublish) return;
      void (sourceId
        ? navigate({ to: "/a/$workflowId", params: { workflowId: sourceId } })
        : navigate({ to: "/agents/marketplace" }));
    },
    // The dialog isn't closed here, so the user can try again from where they are.
    onError(error) {
      showErrorToast(error);
      void refetch();
    },
  });
  const unpublishListing = () => {
    if (!listingCanvasId) return;
    // A reason of nothing but spaces is trimmed to an empty text and sent as null. Spreading false
    // adds no key, so delete_installations is either true or left out.
    unpublish.mutate({
      params: { path: { canvas_id: listingCanvasId } },
      body: { reason: reason.trim() || null, ...(deletesCopies && { delete_installations: true }) },
    });
  };

  return (
    <ConfirmDialog
      open={open}
      onOpenChange={onOpenChange}
      title="Remove from Marketplace?"
      description="Nobody can install it anymore. You can publish it again at any time."
      confirmLabel={deletesCopies ? "Unpublish and delete copies" : "Unpublish"}
      variant="destructive"
      staysOpen
      className="sm:max-w-md"
      isConfirmDisabled={isChecking}
      isLocked={unpublish.isPending}
      onConfirm={unpublishListing}
      analyticsId="unpublish-agent-template"
      analyticsCategory={PUBLISHING_CATEGORY}
    >
      {installerUserIds.length > 0 && (
        <div className="text-sm">
          <InstallerCopiesChoice
            installerUserIds={installerUserIds}
            value={copies}
            onValueChange={setCopies}
            disabled={unpublish.isPending}
            keepLabel="Let them keep their copies"
            keepDescription="Their copies keep running, and receive updates again once you publish again."
          />
        </div>
      )}
      <ReasonField value={reason} onChange={setReason} disabled={unpublish.isPending} />
    </ConfirmDialog>
  );
}
