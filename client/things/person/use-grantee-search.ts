import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { usePeopleSearch } from "@/client/core/queries/use-people-search";

type SearchOptions = NonNullable<Parameters<typeof usePeopleSearch>[1]>;

/** Finds people, and groups where asked, of whom those typed ahead still fit the text. */
export function useGranteeSearch(text: string, options: SearchOptions = {}) {
  const { enabled = true, includeGroups = false } = options;
  const { users, groups, hasEarlierResults } = usePeopleSearch(text, options);
  // An answer for the present text that is only being refreshed can be chosen from.
  const isWaitingFor = (query: typeof users | typeof groups) =>
    query.isFetching && (!query.data || query.isPlaceholderData);

  // Who types a name quickly and presses Enter must not get somebody who was found for its first letters.
  const fits = (name: string) => !hasEarlierResults || hasWordsOf(text, name);
  return {
    users: (users.data?.data ?? []).filter((user) => fits(searchedName(user))),
    groups: includeGroups ? (groups.data?.data ?? []).filter(({ name }) => fits(name)) : [],
    isLoading: enabled && (isWaitingFor(users) || (includeGroups && isWaitingFor(groups))),
    /** What is given was found for another text, of which it still fits the present one. */
    hasEarlierResults,
    error: users.error ?? (includeGroups ? groups.error : null),
  };
}

/** What a person is found by. */
export function searchedName(user: User): string {
  return `${userDisplayName(user)} ${user.email ?? ""}`;
}

export function hasWordsOf(text: string, name: string): boolean {
  const words = text.toLowerCase().split(/\s+/);
  return words.every((word) => name.toLowerCase().includes(word));
}
