import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import type { Folder } from "@/api/types";
import { allFoldersQueryOptions, foldersQueryOptions } from "@/client/core/queries/folders";
import { type FlattenedFolder, flattenFolderTree } from "@/client/library/folders/model/flatten-folder-tree";
import { takesItems } from "@/client/library/folders/model/takes-items";

const NO_FOLDERS: readonly Folder[] = [];

/** All folders that take something, indented or, with a search, those that the service finds and the ones around them. */
export function useFolderSearch(search: string, excludedFolderIds: ReadonlySet<string> | undefined) {
  const all = useQuery(allFoldersQueryOptions);
  const found = useQuery({ ...foldersQueryOptions({ query: search }), enabled: search !== "" });
  // What was found last stays in view while the next answer is on its way, and when it fails.
  const [matches, setMatches] = useState<readonly Folder[]>();
  const current = search === "" ? undefined : (found.data?.data ?? matches);
  if (current !== matches) setMatches(current);

  const folders = all.data?.data ?? NO_FOLDERS;
  const rows: FlattenedFolder[] = flattenFolderTree(withFound(folders, current).filter(takesItems), {
    ...(excludedFolderIds && { excludedFolderIds }),
    matchingFolderIds: current && new Set(current.map(({ id }) => id)),
  });
  return { rows, all, isSearching: found.isFetching && search !== "" };
}

/** The list of all folders is one page: a search also finds those that lie beyond it. */
function withFound(folders: readonly Folder[], found: readonly Folder[] = NO_FOLDERS): readonly Folder[] {
  const known = new Set(folders.map(({ id }) => id));
  const further = found.filter(({ id }) => !known.has(id));
  return further.length > 0 ? [...folders, ...further] : folders;
}
