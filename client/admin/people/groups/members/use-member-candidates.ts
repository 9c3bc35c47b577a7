import { keepPreviousData } from "@tanstack/react-query";
import type { User } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { hasWordsOf, searchedName } from "@/client/things/person/use-grantee-search";

const SEARCH_DELAY_MS = 200;
/** More than are shown at once: those who are members already aren't offered. */
const SEARCH_SIZE = 100;

/** People who can be taken into a group. Those who were found for an earlier text are offered as far as they fit. */
export function useMemberCandidates(text: string, members: readonly User[], isEnabled: boolean) {
  const wanted = text.trim();
  const searched = useDebouncedValue(wanted, SEARCH_DELAY_MS);
  const query = useApiQuery(
    "get",
    "/users",
    { params: { query: { size: SEARCH_SIZE, status: "active", ...(searched && { query: searched }) } } },
    { enabled: isEnabled, placeholderData: keepPreviousData },
  );
  const hasEarlierResults = wanted !== searched || query.isPlaceholderData;
  const memberIds = new Set(members.map(({ id }) => id));
  const candidates = (query.data?.data ?? []).filter(
    (user) => !memberIds.has(user.id) && (!hasEarlierResults || hasWordsOf(wanted, searchedName(user))),
  );
  return { candidates, isLoading: query.isFetching && (!query.data || query.isPlaceholderData) };
}
