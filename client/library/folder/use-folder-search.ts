import { useNavigate, useParams, useSearch } from "@tanstack/react-router";
import type { FolderPageSearch } from "./folder-search";

/** What the address of the folder's page says. It changes in place: the way back leads out of the folder. */
export function useFolderSearch() {
  const navigate = useNavigate();
  const { folderId = "" } = useParams({ strict: false });
  const search: FolderPageSearch = useSearch({ strict: false });
  const replaceSearch = (next: FolderPageSearch) =>
    void navigate({ to: "/folders/$folderId", params: { folderId }, search: next, replace: true });
  return {
    search,
    replaceSearch,
    changeSearch: (change: FolderPageSearch) => replaceSearch({ ...search, ...change }),
  };
}
