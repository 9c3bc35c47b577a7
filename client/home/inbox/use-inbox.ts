/*
 * Holds the inbox's unread count and read state in the app's query cache. useMarkRead sends a time
 * to the service and, once that has succeeded, showAsRead patches both the count and the cached
 * lists. refreshInbox instead marks both as stale, so that they are fetched again where they are
 * in use.
 */
import { useMutation } from "@tanstack/react-query";
import type { InboxNotification } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import type { ApiAnswer } from "@/client/core/api/operations";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

const COUNT_STALE_MS = 30_000;

type Notifications = ApiAnswer<"get", "/users/me/notifications">;

/**
 * Readers and showAsRead take the key from here, so that they meet at the same cache entry.
 */
export function unreadCountQueryOptions() {
  return { ...apiQueryOptions("get", "/users/me/notifications/unread_count"), staleTime: COUNT_STALE_MS };
}

/** Reads the inbox again where it is shown. */
export function refreshInbox(): void {
  const keys = [unreadCountQueryOptions().queryKey, apiQueryKey("get", "/users/me/notifications")];
  for (const queryKey of keys) appQueryClient.invalidateQueries({ queryKey }).catch(() => {});
}

/** Marks everything up to a time read, and shows it so at once when the service has. */
export function useMarkRead() {
  const { mutate } = useMutation({
    mutationFn: async (before: string) => {
      const { data, error } = await apiClient.POST("/users/me/notifications/read", { body: { before } });
      // Thrown so that the mutation fails and onSuccess leaves the cache as it was.
      if (error) throw error;
      return data.data.marked_read_count;
    },
    onSuccess: (marked, before) => {
      // When nothing was marked, the cache needs no change.
      if (marked > 0) showAsRead(marked, before);
    },
  });
  return mutate;
}

function showAsRead(marked: number, before: string): void {
  const { queryKey } = unreadCountQueryOptions();
  // 100 unread less 1 marked gives 99. A cached count that lags behind stops at 0, and a count
  // that was never loaded stays absent.
  appQueryClient.setQueryData(queryKey, (answer) =>
    answer ? { data: { unread_count: Math.max(0, answer.data.unread_count - marked) } } : answer,
  );
  // The subtraction is only a first guess, so the service is asked for the true count.
  appQueryClient.invalidateQueries({ queryKey }).catch(() => {});

  // Compared as instants, since offsets may differ: 10:30+01:00 is earlier than 10:00+00:00,
  // though it sorts later as a string.
  const until = Date.parse(before);
  // The limit itself is included, and what was read earlier keeps its time.
  const read = (notification: InboxNotification): InboxNotification =>
    notification.read_at || Date.parse(notification.created_at) > until
      ? notification
      : { ...notification, read_at: before };
  // Reaches the cached lists under this path whatever their query, with all pages loaded so far.
  appQueryClient.setQueriesData<{ pages: Notifications[] }>(
    { queryKey: apiQueryKey("get", "/users/me/notifications") },
    (list) =>
      list && {
        ...list,
        pages: list.pages.map((page) => ({ ...page, data: page.data.map(read) })),
      },
  );
}
