import { usePeopleSearch } from "@/client/admin/people/lookup/use-people-search";

type SearchOptions = NonNullable<Parameters<typeof usePeopleSearch>[1]>;

/** Finds whom something can be shared with. */
export function useGranteeSearch(text: string, options: SearchOptions = {}) {
  const { enabled = true, includeGroups = false } = options;
  const { users, groups } = usePeopleSearch(text, options);
  // An answer for the present text that is only being refreshed can be chosen from.
  const isWaitingFor = (query: typeof users | typeof groups) =>
    query.isFetching && (!query.data || query.isPlaceholderData);
  return {
    users: users.data?.data ?? [],
    groups: includeGroups ? (groups.data?.data ?? []) : [],
    isLoading: enabled && (isWaitingFor(users) || (includeGroups && isWaitingFor(groups))),
  };
}
