/*
 * Joins two requests, the history of the canvas and the access review, into one answer on whether
 * there is enough to decide on. The summary stands in for the history until that has loaded or if
 * it fails.
 */
import type { AgentTemplatePublication, ListingAccessReview, PublicationSummary } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { previousVersion } from "./previous-version";

interface ReviewBasis {
  /** Null where nothing was live before, undefined while that isn't known. */
  readonly previous: AgentTemplatePublication | null | undefined;
  readonly access: ListingAccessReview | undefined;
  /** What couldn't be loaded, in words. */
  readonly missing: string | null;
  readonly retry: () => void;
  readonly isRetrying: boolean;
}

/** What admins have to see before they approve: the version that was live before, and who gains access. */
export function useReviewBasis(
  publication: AgentTemplatePublication,
  summary: PublicationSummary | null,
): ReviewBasis {
  const history = useApiQuery(
    "get",
    "/canvas/{canvas_id}/agent_template_publications",
    { params: { path: { canvas_id: publication.source_canvas_id } } },
    { select: ({ data }) => data.publications },
  );
  const isPending = publication.status === "pending";
  // Asked for pending submissions only; for others `access` is not requested and its absence isn't
  // reported as missing.
  const access = useApiQuery(
    "get",
    "/agent_templates/publications/{publication_id}/access_review",
    { params: { path: { publication_id: publication.id } } },
    { enabled: isPending },
  );
  // The history wins once it is there: for version 2 with an approved version 1 it gives version
  // 1. Without history or summary the result is undefined, not null.
  const previous = history.data
    ? previousVersion(publication, history.data)
    : summary
      ? (summary.latest_approved ?? null)
      : undefined;
  // A failed history doesn't count while the summary fills the gap.
  const lacksPrevious = previous === undefined && history.isError;
  const lacksAccess = isPending && !access.data && access.isError;
  return {
    previous,
    access: access.data?.data,
    missing: lacksPrevious
      ? "The versions before it couldn't be loaded."
      : lacksAccess
        ? "Who gains access couldn't be checked."
        : null,
    // Repeats only what is lacking, so data that has arrived isn't requested again.
    retry() {
      if (lacksPrevious) void history.refetch();
      if (lacksAccess) void access.refetch();
    },
    isRetrying: (lacksPrevious && history.isFetching) || (lacksAccess && access.isFetching),
  };
}
