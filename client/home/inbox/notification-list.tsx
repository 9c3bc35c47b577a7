/*
 * Shows the user's notifications page by page in a scrolling box. The infinite query's pages are
 * flattened into one array, from which each row is drawn, and MorePages fetches further pages as
 * the box is scrolled. A click on a row is left to the owner through onOpen; nothing is marked as
 * read here.
 */
import { type RefObject, useRef } from "react";
import type { InboxNotification } from "@/api/types";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { InboxNote } from "./inbox-note";
import { InboxNotificationRow } from "./inbox-notification-row";

const PAGE_SIZE = 20;

export interface NotificationListProps {
  readonly onOpen: (notification: InboxNotification) => void;
}

/** Stands only while the popover is open, and asks anew each time. */
export function NotificationList({ onOpen }: NotificationListProps) {
  // The box that scrolls is this div and not the window, so the loader needs it as its root.
  const area = useRef<HTMLDivElement>(null);
  const use24h = useUses24HourClock();
  // Without "always", a list that still counts as fresh would be shown on reopening without a new
  // request. Cached rows stay visible meanwhile, as isPending holds only until there is data.
  const list = useApiInfiniteQuery(
    "get",
    "/users/me/notifications",
    { params: { query: { size: PAGE_SIZE, unread_only: false } } },
    { refetchOnMount: "always" },
  );
  // Before the first answer there are no pages, which gives an empty array.
  const notifications = list.data?.pages.flatMap(({ data }) => data) ?? [];
  // The order of the cases matters: rows come before the error, so a failed refetch leaves the
  // cached ones standing. The error shows only when there is nothing to list, and the last case is
  // a successful but empty answer.
  return (
    <div ref={area} className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-1.5">
      {list.isPending ? (
        <InboxNote>Loading notifications…</InboxNote>
      ) : notifications.length > 0 ? (
        <>
          <ul>
            {notifications.map((notification) => (
              <li key={notification.id}>
                <InboxNotificationRow {...{ notification, use24h, onOpen }} />
              </li>
            ))}
          </ul>
          <MorePages list={list} area={area} />
        </>
      ) : list.isError ? (
        <ErrorState
          title="Failed to load notifications"
          error={list.error}
          onRetry={() => void list.refetch()}
          isRetrying={list.isFetching}
          analyticsCategory="sidebar-notifications"
        />
      ) : (
        <InboxNote>You're all caught up.</InboxNote>
      )}
    </div>
  );
}

/**
 * Picked from the query's own type, so that the loader's needs stay in step with it.
 */
interface MorePagesProps {
  readonly list: Pick<
    ReturnType<typeof useApiInfiniteQuery<"/users/me/notifications">>,
    "hasNextPage" | "isFetchingNextPage" | "fetchNextPage"
  >;
  readonly area: RefObject<HTMLElement | null>;
}

function MorePages({ list, area }: MorePagesProps) {
  const { hasNextPage, isFetchingNextPage, fetchNextPage } = list;
  return (
    <InfiniteListLoader
      {...{ hasNextPage, isFetchingNextPage, fetchNextPage }}
      scrollRootRef={area}
      rootMargin="80px 0px"
      loadingText="Loading more…"
    />
  );
}
