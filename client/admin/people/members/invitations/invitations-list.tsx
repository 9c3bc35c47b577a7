/*
 * Shows invitations a page at a time, with a search above and buttons to turn pages below. Search
 * text and cursor feed the same query, and a new text also returns to the first page. While
 * another answer is on its way the previous one stays in sight, and the search field shows that it
 * is loading. The page buttons appear only if there is a page before or after this one.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Icon } from "@/client/kit/icons/icon";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { INVITATIONS_CATEGORY } from "./invitation-actions-menu";
import { InvitationsTable } from "./invitations-table";
import { useCursorPages } from "./use-cursor-pages";

const PAGE_SIZE = 50;

/** Who was invited, and what came of it. */
export function InvitationsList() {
  const [text, setText] = useState("");
  const pages = useCursorPages();
  // An empty text is passed as undefined, so it doesn't count as a search. The data kept from the
  // previous query is marked by isPlaceholderData.
  const { data, error, isFetching, isPlaceholderData, refetch } = useApiQuery(
    "get",
    "/invitations",
    { params: { query: { size: PAGE_SIZE, after: pages.cursor, query: text || undefined } } },
    { placeholderData: keepPreviousData },
  );
  // During a change of page or text this still describes the previous answer, including its end
  // cursor.
  const pageInfo = data?.page_info;

  return (
    <>
      <ListToolbar className="px-4">
        <ListSearchInput
          placeholder="Search invitees..."
          initialValue={text}
          onSearch={(next) => {
            // Trimming makes a text of blanks the same as no search. The return to the first page
            // belongs with it, because a cursor from the old results would otherwise go out with
            // the new text.
            setText(next.trim());
            pages.showFirst();
          }}
          isLoading={isPlaceholderData}
          analyticsId="search-invitees"
          analyticsCategory={INVITATIONS_CATEGORY}
        />
      </ListToolbar>
      {drawInvitations()}
      {pageInfo && (pages.hasPrevious || pageInfo.has_next_page) && (
        <div className="flex justify-end gap-1.5 border-border border-t px-4 py-3">
          <IconButton
            label="Previous page"
            variant="outline"
            size="iconCompact"
            focusableWhenDisabled
            disabled={!pages.hasPrevious}
            onClick={pages.showPrevious}
            analyticsId="invitees-prev-page"
            analyticsCategory={INVITATIONS_CATEGORY}
          >
            <Icon name="IconChevronLeft" size={14} />
          </IconButton>
          <IconButton
            label="Next page"
            variant="outline"
            size="iconCompact"
            focusableWhenDisabled
            // Until the next page is there, its end isn't known.
            disabled={!pageInfo.has_next_page || isPlaceholderData}
            onClick={() => pages.showNext(pageInfo.end_cursor)}
            analyticsId="invitees-next-page"
            analyticsCategory={INVITATIONS_CATEGORY}
          >
            <Icon name="IconChevronRight" size={14} />
          </IconButton>
        </div>
      )}
    </>
  );

  function drawInvitations() {
    // Only a first reading that failed gets here. If there is data from before, it stays in place
    // of the error.
    if (!data && error) {
      return (
        <ErrorState
          title="Failed to load invitations"
          error={error}
          onRetry={() => void refetch()}
          isRetrying={isFetching}
          analyticsCategory={INVITATIONS_CATEGORY}
        />
      );
    }
    // Before the first answer the length is undefined, which isn't 0 either, so the table is drawn
    // with its head and no rows. The empty states wait for an answer that really has no entries.
    if (data?.data.length !== 0) return <InvitationsTable invitations={data?.data ?? []} />;
    // The text tells a search without matches from an organization that has invited nobody.
    return text ? (
      <EmptyState
        icon="IconMagnifyingGlass"
        title="No invites match your search"
        description="Try a different email address"
      />
    ) : (
      <EmptyState
        icon="IconEmail2"
        title="No invites have been sent yet"
        description="Invite members to your organization to get started"
      />
    );
  }
}
