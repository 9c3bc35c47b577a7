/*
 * Fetches skills in pages and joins them into one list, together with the records of the people
 * who installed them. The page calls it twice with the same search, once for installed skills
 * only, and passes the result to its sections. The raw query goes along as list, for loading
 * further pages, retrying and telling of errors.
 */
import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query";
import { apiInfiniteQueryOptions } from "@/client/core/api/queries";
import { useUsersByIds } from "@/client/core/queries/users";
import { awaitsCanvases, listedCanvases } from "@/client/library/table/listed-canvases";
import { currentSkillSort, type SkillsPageSearch } from "./skills-search";

const PAGE_SIZE = 50;

interface SkillListOptions {
  /** Only those that the user has. */
  readonly installedOnly?: boolean;
  readonly enabled?: boolean;
}

export type SkillList = ReturnType<typeof useSkillList>;

/** The skills that somebody can open, searched and sorted as the address says, with those who have installed them. */
export function useSkillList(
  search: SkillsPageSearch,
  { installedOnly = false, enabled = true }: SkillListOptions = {},
) {
  const { sort_by, sort_direction } = currentSkillSort(search);
  const query = {
    canvas_type: ["skill" as const],
    fields: ["install_stats" as const],
    size: PAGE_SIZE,
    sort_by,
    sort_direction,
    query: search.query?.trim() || undefined,
    installed: installedOnly || undefined,
  };
  // Another search or order makes another query; the previous skills stay in place until it
  // answers, and isPlaceholderData marks them meanwhile.
  const list = useInfiniteQuery({
    ...apiInfiniteQueryOptions("get", "/canvas/", { params: { query } }),
    placeholderData: keepPreviousData,
    enabled,
  });
  const skills = listedCanvases(list.data?.pages);
  const { usersById } = useUsersByIds(skills.flatMap(({ installer_user_ids }) => installer_user_ids ?? []));
  return { list, skills, usersById, isLoading: awaitsCanvases(skills, list) };
}
