/*
 * Shows the submitted versions of an automation in a dialog, from which a pending one can be
 * withdrawn or the whole listing removed. The publications come from the caller and are drawn by
 * HistoryContent, which also covers loading, failure and an empty history. Both ways of taking
 * something back open a second dialog on top of this one, each with its own piece of state: a flag
 * for removing the listing, and the chosen publication for withdrawing.
 */
import { useState } from "react";
import type { AgentTemplatePublication, CurrentUser } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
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
import { focusOpenMenu } from "@/client/things/publication/dialogs/menu-focus";
import { UnpublishDialog } from "@/client/things/publication/dialogs/unpublish-dialog";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";
import type { PublishingDialogProps } from "@/client/things/publication/use-marketplace-publishing";
import type { Publications } from "@/client/things/publication/use-publications";
import { wasLive } from "@/client/things/publication/was-live";
import { PublicationHistoryItem } from "./publication-history-item";
import { WithdrawDialog } from "./withdraw-dialog";

/** What became of each version of an automation that was submitted, and the ways to take one back. */
export function PublicationHistoryDialog(props: PublishingDialogProps) {
  const { publications, open, onOpenChange } = props;
  const { user } = useSession();
  // UnpublishDialog gets the props of this dialog, then its own open and onOpenChange. These must
  // stay after the spread, or it would open and close together with the history. Closing it leaves
  // the history open, while a listing that was removed closes both.
  const [isUnpublishing, setIsUnpublishing] = useState(false);
  const close = () => onOpenChange(false);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent finalFocus={focusOpenMenu} showCloseButton={false} className="sm:max-w-120">
        <DialogHeader className="pr-0">
          <DialogTitle>{"Publication status & history"}</DialogTitle>
          <DialogDescription>What was submitted to the Marketplace, newest first.</DialogDescription>
        </DialogHeader>
        <HistoryContent publications={publications} />
        <DialogFooter>
          {canUnpublish(publications, user) && (
            <Button
              variant="ghost"
              size="sm"
              className="text-destructive sm:mr-auto sm:-ml-3"
              analyticsId="open-unpublish-agent-template"
              analyticsCategory={PUBLISHING_CATEGORY}
              onClick={() => setIsUnpublishing(true)}
            >
              Remove from Marketplace
            </Button>
          )}
          <Button
            variant="outline"
            size="sm"
            analyticsId="agent-template-history-close"
            analyticsCategory={PUBLISHING_CATEGORY}
            onClick={close}
          >
            Close
          </Button>
        </DialogFooter>
        <UnpublishDialog
          {...props}
          open={isUnpublishing}
          onOpenChange={setIsUnpublishing}
          onUnpublished={close}
        />
      </DialogContent>
    </Dialog>
  );
}

/** Admins may, and who made the listing: the author of the version that went live first. */
function canUnpublish(
  { history, latestApproved, listingCanvasId }: Publications,
  user: CurrentUser | null | undefined,
): boolean {
  // Without an approved version and the id of a listing there is nothing to remove, not even for
  // an admin.
  if (!latestApproved || !listingCanvasId) return false;
  // The history is newest first, so the last match is the earliest version that went live. If
  // versions 3 and 2 were live and 1 was rejected, the author of 2 counts, whoever submitted 3.
  const first = history.findLast(wasLive);
  return isOrgAdmin(user) || first?.created_by_user_id === user?.id;
}

/**
 * Decides in a fixed order what the dialog shows: the spinner, the error, the empty state, then
 * the list. The hooks have to stay above these early returns, as React needs them called in the
 * same order on every render.
 */
function HistoryContent({ publications }: { readonly publications: Publications }) {
  const { history, latestApproved, isLoading, error, refetch } = publications;
  // The version whose withdrawal is being asked about. Null keeps WithdrawDialog closed, so one
  // dialog serves the whole list.
  const [withdrawn, setWithdrawn] = useState<AgentTemplatePublication | null>(null);
  // Submitters and reviewers are looked up together for the whole list. A version that nobody has
  // decided on has no reviewer and adds one id instead of two.
  const { usersById } = useUsersByIds(
    history.flatMap(({ created_by_user_id, decided_by_user_id }) => [
      created_by_user_id,
      ...(decided_by_user_id ? [decided_by_user_id] : []),
    ]),
  );
  if (isLoading) return <Spinner className="mx-auto my-6" />;
  // A failed refetch doesn't take away a history that was loaded before: the error replaces the
  // list just when there is nothing to show.
  if (error && history.length === 0) {
    return (
      <ErrorState error={error} onRetry={() => void refetch()} analyticsCategory={PUBLISHING_CATEGORY} />
    );
  }
  if (history.length === 0) {
    return (
      <EmptyState
        icon="IconHistory"
        title="Nothing submitted yet"
        description="Versions that you publish to the Marketplace appear here."
      />
    );
  }
  return (
    <>
      <ul className="flex flex-col">
        {history.map((publication, index) => (
          <PublicationHistoryItem
            key={publication.id}
            publication={publication}
            index={index}
            latestApproved={latestApproved}
            usersById={usersById}
            onWithdraw={() => setWithdrawn(publication)}
          />
        ))}
      </ul>
      <WithdrawDialog publication={withdrawn} onClose={() => setWithdrawn(null)} />
    </>
  );
}
