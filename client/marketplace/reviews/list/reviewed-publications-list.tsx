/*
 * Loads the reviewed publications page by page and draws them as selectable rows. The loaded pages
 * are flattened into one array, the people who decided are looked up from it, and
 * `PublicationsList` takes the query itself to show loading, failure, emptiness and further pages.
 * Which row is selected comes from the caller and goes back to it by id.
 */
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { useUsersByIds } from "@/client/core/queries/users";
import {
  PublicationStatusBadge,
  STATUS_LOOKS,
} from "@/client/marketplace/reviews/publication/publication-status-badge";
import { personName } from "@/client/marketplace/reviews/publication/publication-texts";
import { useTimeLabel } from "@/client/things/publication/use-time-label";
import { PublicationListDetail, PublicationListItem } from "./publication-list-item";
import { PublicationsList } from "./publications-list";
import { ReviewEmptyState } from "./review-empty-state";

/**
 * Entries asked for per request, not a limit of the list: the loader at its end fetches the next
 * page.
 */
const PAGE_SIZE = 30;

interface ReviewedPublicationsListProps {
  readonly publicationId: string | undefined;
  readonly onSelectPublication: (publicationId: string) => void;
}

/** What admins have decided on, the newest decision first. */
export function ReviewedPublicationsList({
  publicationId,
  onSelectPublication,
}: ReviewedPublicationsListProps) {
  const timeLabel = useTimeLabel();
  const list = useApiInfiniteQuery("get", "/agent_templates/reviewed_publications", {
    params: { query: { size: PAGE_SIZE } },
  });
  // Empty until the first page arrives; `PublicationsList` shows its spinner then, not the empty
  // state.
  const publications = list.data?.pages.flatMap(({ data }) => data) ?? [];
  // Returning an empty array drops entries that nobody decided: "ana", null, "ben" becomes "ana",
  // "ben". Someone who decided twice is in it twice.
  const { usersById } = useUsersByIds(
    publications.flatMap(({ decided_by_user_id }) => decided_by_user_id ?? []),
  );
  // A row with a decider names that person, or "Unknown reviewer" while there is no name. Without
  // a decider the label of the status is followed by "automatically". The time is left out where
  // `decided_at` is missing.
  return (
    <PublicationsList
      list={list}
      errorTitle="Failed to load reviewed publications"
      emptyState={
        <ReviewEmptyState
          icon="IconFileText"
          title="No reviewed publications yet"
          description="Publications you or other admins approve or reject will appear here."
        />
      }
    >
      {publications.map((publication) => (
        <PublicationListItem
          key={publication.id}
          publication={publication}
          isSelected={publication.id === publicationId}
          analyticsId="marketplace-review-open-reviewed-publication"
          onSelect={() => onSelectPublication(publication.id)}
        >
          <PublicationStatusBadge status={publication.status} />
          <PublicationListDetail>
            {publication.decided_by_user_id
              ? `Reviewed by ${personName(usersById.get(publication.decided_by_user_id)) ?? "Unknown reviewer"}`
              : `${STATUS_LOOKS[publication.status].label} automatically`}
          </PublicationListDetail>
          {publication.decided_at && (
            <PublicationListDetail>{timeLabel(publication.decided_at)}</PublicationListDetail>
          )}
        </PublicationListItem>
      ))}
    </PublicationsList>
  );
}
