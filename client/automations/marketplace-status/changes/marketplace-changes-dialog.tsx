/*
 * Asks for the differences between an automation and its last submission once the dialog opens,
 * and shows them with a way to submit them. The answer picks what is drawn: the changes, an error
 * with a retry, or a spinner. The dialog keeps no state of its own. Whether it is open belongs to
 * its parent, which is also told when to go on to submitting.
 */
import type { PublicationSourceChanges, PublicationStatus } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { MarketplaceChangesView } from "./marketplace-changes-view";

const CATEGORY = "automation-marketplace-changes";

/**
 * Partial on purpose: a status without an entry here is left out of the description.
 */
const STATUS_LABELS: Partial<Record<PublicationStatus, string>> = {
  approved: "approved",
  pending: "in review",
  rejected: "rejected",
};

export interface MarketplaceChangesDialogProps {
  readonly canvasId: string;
  /**
   * Also decides whether the changes are asked for.
   */
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** Called once the dialog has closed itself. */
  readonly onSubmitChanges: () => void;
}

/** What was changed of an automation since it was submitted to the Marketplace. */
export function MarketplaceChangesDialog({
  canvasId,
  open,
  onOpenChange,
  onSubmitChanges,
}: MarketplaceChangesDialogProps) {
  // Nothing is asked while the dialog is closed, though the parent may keep it mounted.
  const { data, error, isFetching, refetch } = useApiQuery(
    "get",
    "/canvas/{canvas_id}/agent_template_publications/source_changes",
    { params: { path: { canvas_id: canvasId } } },
    { enabled: open },
  );
  // The query's data is the response body, which has the changes in a data field of its own.
  const changes = data?.data;
  const close = () => onOpenChange(false);
  // Changes are checked before the error, so a failed attempt to read them anew doesn't take away
  // those already shown. The submit button is disabled only once an answer says that no field has
  // changed. While there is no answer the comparison is with undefined, and the button can be
  // used.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent initialFocus={false} showCloseButton={false} className="sm:max-w-220">
        <DialogHeader className="pr-0">
          <DialogTitle>Unpublished updates</DialogTitle>
          <DialogDescription>
            {changes && `Changes since ${comparedVersion(changes)}. `}
            Triggers and attachments are not part of a Marketplace submission.
          </DialogDescription>
        </DialogHeader>
        {changes ? (
          <ChangesContent changes={changes} />
        ) : error ? (
          <ErrorState
            error={error}
            isRetrying={isFetching}
            onRetry={() => void refetch()}
            analyticsCategory={CATEGORY}
          />
        ) : (
          <Spinner className="mx-auto my-6" />
        )}
        <DialogFooter>
          <Button
            variant="ghost"
            size="sm"
            analyticsId="automation-marketplace-changes-close"
            analyticsCategory={CATEGORY}
            onClick={close}
          >
            Close
          </Button>
          <Button
            size="sm"
            disabled={changes?.changed_fields.length === 0}
            analyticsId="automation-marketplace-changes-submit"
            analyticsCategory={CATEGORY}
            onClick={() => {
              // Closes first, as onSubmitChanges promises: the parent opens its publishing dialog
              // there, and the two shouldn't lie on top of each other.
              close();
              onSubmitChanges();
            }}
          >
            Submit changes
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

/**
 * An answer without changed fields is a valid one, so it gets a sentence instead of an empty
 * comparison.
 */
function ChangesContent({ changes }: { readonly changes: PublicationSourceChanges }) {
  if (changes.changed_fields.length > 0) return <MarketplaceChangesView changes={changes} />;
  return (
    <p className="text-secondary-foreground text-sm">No changes since version {changes.baseline_version}.</p>
  );
}

/** "version 2 (in review)" */
function comparedVersion({ baseline_version, baseline_status }: PublicationSourceChanges): string {
  const label = STATUS_LABELS[baseline_status];
  // Version 1 with "approved" gives "version 1 (approved)", and with a status that has no label
  // just "version 1".
  return `version ${baseline_version}${label ? ` (${label})` : ""}`;
}
