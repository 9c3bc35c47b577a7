/*
 * Combines the answers of the people search with the fixed audiences into one list of options,
 * along with the state a menu needs: whether it is searching, whether all has arrived and how to
 * try again. Records become options first, and the query then decides how they are ordered. With
 * groups left out, neither groups nor audiences appear.
 */
import { usePeopleSearch } from "@/client/core/queries/use-people-search";
import {
  audienceMentionOptions,
  groupMentionOption,
  type MentionOption,
  rankMentionOptions,
  userMentionOption,
} from "./mention-options";

interface MentionSearchOptions {
  /** Groups, and everybody at once. */
  readonly includeGroups: boolean;
}

/** Whom the text typed behind an "@" may mean, the likeliest first. */
export function useMentionSearch(query: string, { includeGroups }: MentionSearchOptions) {
  const search = usePeopleSearch(query, { includeGroups });
  // The group search counts for readiness and failure only where groups are wanted; otherwise its
  // state could hold up or fail a list that doesn't show it.
  const searches = includeGroups ? [search.users, search.groups] : [search.users];
  const users = (search.users.data?.data ?? []).map(userMentionOption);
  const groups = includeGroups ? (search.groups.data?.data ?? []).map(groupMentionOption) : [];
  const audiences = includeGroups ? audienceMentionOptions : [];
  const failed = searches.filter(({ isError }) => isError);
  return {
    options: optionsFor(query, { users, groups, audiences, hasEarlierResults: search.hasEarlierResults }),
    isSearching: search.isSearching,
    /** Every search has found what it could. */
    isReady: searches.every(({ isSuccess }) => isSuccess),
    /** Searches again what failed. */
    retry: failed.length > 0 ? () => failed.forEach(({ refetch }) => void refetch()) : undefined,
  };
}

interface Found {
  readonly users: readonly MentionOption[];
  readonly groups: readonly MentionOption[];
  readonly audiences: readonly MentionOption[];
  readonly hasEarlierResults: boolean;
}

function optionsFor(
  query: string,
  { users, groups, audiences, hasEarlierResults }: Found,
): readonly MentionOption[] {
  // With nothing typed there is no closeness to sort by, so people and groups stand by name, while
  // audiences keep their own order.
  if (query.trim() === "") return [...byName(users), ...byName(groups), ...audiences];
  // What was found for another text is shown as far as it fits this one.
  if (hasEarlierResults) return rank([...users, ...groups, ...audiences], query);
  // Users and groups found for this very text keep the order in which they were answered.
  // Audiences come from a fixed list that no search has narrowed, so they are matched here.
  return [...users, ...groups, ...rank(audiences, query)];
}

function rank(options: readonly MentionOption[], query: string): readonly MentionOption[] {
  return rankMentionOptions(options, query, ({ label: name, description, kind }) => ({
    name,
    description,
    kind,
  }));
}

function byName(options: readonly MentionOption[]): readonly MentionOption[] {
  // Sorts a copy, as the lists are handed in as readonly.
  return options.toSorted((one, other) => one.label.localeCompare(other.label));
}
