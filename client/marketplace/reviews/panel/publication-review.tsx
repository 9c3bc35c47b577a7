/*
 * Lays out the review of one submission: header, comparison, access and the bar for the decision.
 * What the admin has to know comes from `useReviewBasis`, and its gaps steer the view, since
 * whatever is missing becomes a warning with a retry and also the reason why approval is disabled.
 * A pending submission shows who gains access; any other status shows the decision instead.
 */
import { useRef } from "react";
import type { AgentTemplatePublication, PublicationSummary } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { SnapshotComparison } from "@/client/marketplace/reviews/comparison/snapshot-comparison";
import { ReviewDecisionBar } from "@/client/marketplace/reviews/decision/review-decision-bar";
import { ReviewDecisionSection } from "@/client/marketplace/reviews/decision/review-decision-section";
import { PublicationIcon } from "@/client/marketplace/reviews/publication/publication-icon";
import { PublicationStatusBadge } from "@/client/marketplace/reviews/publication/publication-status-badge";
import { personName, publicationTitle } from "@/client/marketplace/reviews/publication/publication-texts";
import { REVIEWS_CATEGORY } from "@/client/marketplace/reviews/reviews-category";
import { useTimeLabel } from "@/client/things/publication/use-time-label";
import { previousLabel } from "./previous-version";
import { PublicationAccessReview } from "./publication-access-review";
import { useReviewBasis } from "./use-review-basis";

interface PublicationReviewProps {
  readonly publication: AgentTemplatePublication;
  /**
   * Null when the listing isn't among the loaded summaries. The previous version is then known
   * only once the history has loaded.
   */
  readonly summary: PublicationSummary | null;
  readonly onClose: () => void;
}

export function PublicationReview({ publication, summary, onClose }: PublicationReviewProps) {
  // Given to the decision bar as `outcomeRef`. The heading has a `tabIndex` of -1, so code can
  // focus it while the Tab key passes it by.
  const title = useRef<HTMLHeadingElement>(null);
  const isPending = publication.status === "pending";
  // `previous` has three states that must not be mixed up: a version to compare with, null for a
  // first listing, and undefined while it is unknown. Treating undefined as null would present an
  // unchecked submission as a new one.
  const { previous, access, missing, retry, isRetrying } = useReviewBasis(publication, summary);
  // The warning disappears during a retry, but `missing` keeps its text, so approval stays
  // disabled until the data is there. An unknown previous version shows a spinner while nothing
  // has failed; after a failure the comparison is drawn without it and told why. Approval is given
  // the reason in `missing` first, then "Checking who gains access…" while the previous version or
  // the access is absent, and null once both have arrived.
  return (
    <>
      <header className="flex shrink-0 items-center gap-3 border-border border-b px-4.5 py-3">
        <PublicationIcon publication={publication} size="lg" />
        <div className="flex min-w-0 flex-1 flex-col gap-0.5">
          <div className="flex items-center gap-2">
            <h2 ref={title} tabIndex={-1} className="truncate font-medium text-base outline-none">
              {publicationTitle(publication)}
            </h2>
            <Badge variant="secondary" size="xs" className="tabular-nums">
              v{publication.version}
            </Badge>
            <PublicationStatusBadge status={publication.status} />
          </div>
          <Submission publication={publication} />
        </div>
        <IconButton
          label="Close review"
          size="iconSm"
          analyticsId="marketplace-review-close"
          analyticsCategory={REVIEWS_CATEGORY}
          onClick={onClose}
          className="-mr-2 self-start"
        >
          <Icon name="IconCrossLarge" />
        </IconButton>
      </header>
      <div className="flex min-h-0 flex-1 flex-col gap-6 overflow-y-auto px-4.5 py-5">
        {!isPending && <ReviewDecisionSection publication={publication} />}
        {missing && !isRetrying && (
          <Alert variant="warning">
            <Icon name="IconTriangleExclamation" />
            <AlertDescription>
              <p>{missing}</p>
              <Button
                variant="secondary"
                size="xs"
                analyticsId="marketplace-review-retry"
                analyticsCategory={REVIEWS_CATEGORY}
                onClick={retry}
              >
                Try again
              </Button>
            </AlertDescription>
          </Alert>
        )}
        {isPending && access && (
          <PublicationAccessReview
            access={access}
            grantsUserAccess={publication.snapshot.grants_user_access}
          />
        )}
        {previous === undefined && !missing ? (
          <Spinner className="mx-auto my-6" />
        ) : (
          <SnapshotComparison
            proposed={publication}
            previous={previous ?? null}
            previousLabel={previousLabel(publication, previous ?? null)}
            unavailableReason={previous === undefined ? "The versions before it couldn't be loaded." : null}
          />
        )}
      </div>
      <ReviewDecisionBar
        publication={publication}
        approvalDisabledReason={
          missing ?? (previous === undefined || !access ? "Checking who gains access…" : null)
        }
        outcomeRef={title}
      />
    </>
  );
}

/**
 * The line below the title. It is a component of its own, so the lookup of the author stays out of
 * the review above.
 */
function Submission({ publication }: Pick<PublicationReviewProps, "publication">) {
  const { created_by_user_id: authorId, created_at } = publication;
  const timeLabel = useTimeLabel();
  // The hook takes a list, so the single author is wrapped in one. Until a name is found the line
  // reads "Unknown submitter".
  const { usersById } = useUsersByIds([authorId]);
  return (
    <p className="truncate text-muted-foreground text-xs">
      Submitted by {personName(usersById.get(authorId)) ?? "Unknown submitter"} · {timeLabel(created_at)}
    </p>
  );
}
