/*
 * Renders the submissions that await a decision as selectable rows. The caller supplies both the
 * items and the query they belong to: the query goes to PublicationsList along with the error
 * title and the empty state, while the rows are passed as its children. The selection is the
 * caller's as well, so a click merely reports an id, and the row is highlighted once that id comes
 * back as publicationId.
 */
import type { AgentTemplatePublication, PublicationSummary } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { Badge } from "@/client/kit/basics/badge";
import { personName } from "@/client/marketplace/reviews/publication/publication-texts";
import { useTimeLabel } from "@/client/things/publication/use-time-label";
import { PublicationListDetail, PublicationListItem } from "./publication-list-item";
import { PublicationsList, type PublicationsQuery } from "./publications-list";
import { ReviewEmptyState } from "./review-empty-state";

/**
 * Pairs a submission with the summary that tells what came before it. Without latest_approved the
 * row says "New listing" and nothing more. With it, the row says "Update", and is_published
 * settles whether an older version is still live.
 */
interface PendingReviewItem {
  readonly summary: PublicationSummary;
  readonly publication: AgentTemplatePublication;
}

interface PendingPublicationsListProps {
  readonly items: readonly PendingReviewItem[];
  readonly list: PublicationsQuery;
  /**
   * While undefined, it matches no row and none is selected.
   */
  readonly publicationId: string | undefined;
  readonly onSelectPublication: (publicationId: string) => void;
}

/** What awaits a decision. */
export function PendingPublicationsList({
  items,
  list,
  publicationId,
  onSelectPublication,
}: PendingPublicationsListProps) {
  const timeLabel = useTimeLabel();
  // Looked up for the whole list at once and not row by row. Until a submitter is found, the row
  // says "Unknown submitter".
  const { usersById } = useUsersByIds(items.map(({ publication }) => publication.created_by_user_id));
  return (
    <PublicationsList
      list={list}
      errorTitle="Failed to load Marketplace reviews"
      emptyState={
        <ReviewEmptyState
          icon="IconCircleCheck"
          title="No publications awaiting review"
          description="New Marketplace submissions will appear here."
        />
      }
    >
      {items.map(({ summary: { latest_approved, is_published }, publication }) => (
        <PublicationListItem
          key={publication.id}
          publication={publication}
          isSelected={publication.id === publicationId}
          analyticsId="marketplace-review-open-publication"
          onSelect={() => onSelectPublication(publication.id)}
        >
          <span className="flex flex-wrap gap-1">
            <Badge variant="ghost" size="xs">
              {latest_approved ? "Update" : "New listing"}
            </Badge>
            {latest_approved && (
              <Badge variant="ghost" size="xs">
                {is_published ? "Older version remains live" : "No version currently live"}
              </Badge>
            )}
          </span>
          <PublicationListDetail>
            Submitted by {personName(usersById.get(publication.created_by_user_id)) ?? "Unknown submitter"}
          </PublicationListDetail>
          <PublicationListDetail>{timeLabel(publication.created_at)}</PublicationListDetail>
        </PublicationListItem>
      ))}
    </PublicationsList>
  );
}
