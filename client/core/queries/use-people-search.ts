import { useQuery } from "@tanstack/react-query";
import { apiQueryOptions } from "@/client/core/api/queries";
import {
  USERS_SEARCH_CACHE_OPTIONS,
  type UserFilters,
  usersSearchQueryOptions,
} from "@/client/core/queries/users";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";

const SEARCH_DELAY_MS = 150;
const GROUPS_SIZE = 20;

interface PeopleSearchOptions {
  readonly enabled?: boolean;
  readonly includeGroups?: boolean;
  readonly userFilters?: UserFilters;
}

/** Finds people, and groups where asked, while somebody types. What was found last stays until the next answer. */
export function usePeopleSearch(
  text: string,
  { enabled = true, includeGroups = false, userFilters }: PeopleSearchOptions = {},
) {
  const wanted = text.trim();
  const searched = useDebouncedValue(wanted, SEARCH_DELAY_MS);
  const hasGroups = enabled && includeGroups;
  const users = useQuery({ ...usersSearchQueryOptions(searched, userFilters), enabled });
  const groups = useQuery({ ...groupsSearchQueryOptions(searched), enabled: hasGroups });

  const isWaiting = wanted !== searched;
  return {
    users,
    groups,
    isSearching: enabled && (isWaiting || users.isFetching || (hasGroups && groups.isFetching)),
    /** What is shown was found for another text: show only what fits the present one. */
    hasEarlierResults: isWaiting || users.isPlaceholderData || (includeGroups && groups.isPlaceholderData),
  };
}

function groupsSearchQueryOptions(text: string) {
  const query = { query: text, size: GROUPS_SIZE };
  return { ...apiQueryOptions("get", "/groups", { params: { query } }), ...USERS_SEARCH_CACHE_OPTIONS };
}
