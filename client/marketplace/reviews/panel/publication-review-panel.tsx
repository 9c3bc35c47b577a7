/*
 * Finds the publication to review and leaves the rest to `PublicationReview`. It asks the service
 * for the current state, but bridges the wait with the copy from the list, so a review opened from
 * a loaded row shows at once.
 */
import type { PublicationSummary } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { REVIEWS_CATEGORY } from "@/client/marketplace/reviews/reviews-category";
import { PublicationReview } from "./publication-review";

interface PublicationReviewPanelProps {
  readonly publicationId: string;
  /** What the list has of its listing already. */
  readonly selectedSummary: PublicationSummary | null;
  readonly onClose: () => void;
}

/** One submission: what it changes, who gains access by it, and the decision. */
export function PublicationReviewPanel({
  publicationId,
  selectedSummary,
  onClose,
}: PublicationReviewPanelProps) {
  const { data, error, isFetching, refetch } = useApiQuery(
    "get",
    "/agent_templates/publications/{publication_id}",
    { params: { path: { publication_id: publicationId } } },
  );
  // The fetched state wins, as the list's copy may be older. An error matters only when neither is
  // there: a failed request doesn't take away a review that can already be shown.
  const publication = data?.data ?? selectedSummary?.latest_after_approved;
  if (publication) {
    return <PublicationReview publication={publication} summary={selectedSummary} onClose={onClose} />;
  }
  // Neither a publication nor an error means that the answer is still to come.
  if (!error) return <Spinner className="m-auto" aria-label="Loading publication" />;
  return (
    <ErrorState
      error={error}
      title="Failed to load publication"
      onRetry={() => void refetch()}
      isRetrying={isFetching}
      className="flex-1"
      analyticsCategory={REVIEWS_CATEGORY}
    />
  );
}
