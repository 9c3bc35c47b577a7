import { keepPreviousData, type QueryClient, useQueries, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import type { User } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { apiQueryOptions } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

const SEARCH_SIZE = 20;
/** As many ids as the service takes in one request. */
const BATCH_SIZE = 100;
const BATCH_STALE_MS = 300_000;
const BY_IDS = "/users/by_ids";

/** People change seldom; while a new text is searched, the last people found stay in view. */
export const USERS_SEARCH_CACHE_OPTIONS = {
  staleTime: 600_000,
  gcTime: 1_800_000,
  placeholderData: keepPreviousData,
} as const;

export interface UserFilters {
  /** People unless told otherwise; null or an empty text finds bots too. */
  readonly type?: "user" | "bot" | "" | null;
  /** Active ones unless told otherwise; null or an empty text finds disabled ones too. */
  readonly status?: "active" | "disabled" | "" | null;
}

export function usersSearchQueryOptions(
  text: string,
  { type = "user", status = "active" }: UserFilters = {},
) {
  const query = {
    size: SEARCH_SIZE,
    type: type || undefined,
    status: status || undefined,
    query: text.trim() || undefined,
  };
  return { ...apiQueryOptions("get", "/users", { params: { query } }), ...USERS_SEARCH_CACHE_OPTIONS };
}

/** Where one person's record is cached for everyone who knows the id. */
export function userByIdKey(userId: string) {
  return ["post", BY_IDS, userId] as const;
}

export function usersByIdBatchKey(userIds: readonly string[]) {
  return ["post", BY_IDS, userIds] as const;
}

export function chunkUserIds(userIds: readonly string[]): string[][] {
  const batches: string[][] = [];
  for (let start = 0; start < userIds.length; start += BATCH_SIZE) {
    batches.push(userIds.slice(start, start + BATCH_SIZE));
  }
  return batches;
}

/** Shows a person everywhere as they are now. */
export function updateCachedUser(
  queryClient: QueryClient,
  { id, ...changes }: Partial<User> & { id: string },
): void {
  queryClient.setQueryData<User | null>(userByIdKey(id), (known) => known && { ...known, ...changes });
  void queryClient.invalidateQueries({
    queryKey: ["post", BY_IDS],
    predicate: ({ queryKey: [, , ids] }) => Array.isArray(ids),
  });
  void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/users") });
}

/** The people behind the ids, from the cache as far as it knows them. Ids that the service doesn't know are absent. */
export async function fetchUsersByIds(
  queryClient: QueryClient,
  userIds: readonly string[],
): Promise<Map<string, User>> {
  const users = cachedUsers(queryClient, userIds);
  const missing = [...new Set(userIds)].filter((id) => !users.has(id));
  const answers = await Promise.all(
    chunkUserIds(missing).map((batch) => apiClient.POST("/users/by_ids", { body: { user_ids: batch } })),
  );
  for (const { data, error } of answers) {
    if (error) throw error;
    for (const user of data?.data ?? []) {
      queryClient.setQueryData(userByIdKey(user.id), user);
      users.set(user.id, user);
    }
  }
  return users;
}

export function useUsersByIds(userIds: readonly string[] = []): {
  readonly usersById: ReadonlyMap<string, User>;
  readonly isLoading: boolean;
} {
  const queryClient = useQueryClient();
  const idList = [...new Set(userIds)].sort().join(" ");
  const { known, batches } = useMemo(() => {
    const ids = idList.split(" ").filter(Boolean);
    return { known: cachedUsers(queryClient, ids), batches: chunkUserIds(ids) };
  }, [queryClient, idList]);
  return useQueries({
    queries: batches.map((batch) => ({
      queryKey: usersByIdBatchKey(batch),
      queryFn: async () => [...(await fetchUsersByIds(queryClient, batch)).values()],
      staleTime: BATCH_STALE_MS,
      initialData: () => {
        const users = cachedUsers(queryClient, batch);
        return users.size === batch.length ? [...users.values()] : undefined;
      },
    })),
    combine: (results) => ({
      usersById: new Map([...known, ...results.flatMap(({ data }) => data ?? []).map(withId)]),
      isLoading: results.some((result) => result.isLoading),
    }),
  });
}

/** But for those who were changed since. */
function cachedUsers(queryClient: QueryClient, userIds: readonly string[]): Map<string, User> {
  const users = userIds.map((id) => {
    const state = queryClient.getQueryState<User | null>(userByIdKey(id));
    // Views that show one person keep null for an id that the service doesn't know.
    return state?.isInvalidated ? null : state?.data;
  });
  return new Map(users.filter((user) => user != null).map(withId));
}

function withId(user: User): [string, User] {
  return [user.id, user];
}
