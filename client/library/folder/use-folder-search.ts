import { useNavigate, useParams, useSearch } from "@tanstack/react-router";
import type { FolderPageSearch } from "./folder-search";

/** What the address of the folder's page says. It changes in place: the way back leads out of the folder. */
export function useFolderSearch() {
  const navigate = useNavigate();
  const { folderId = "" } = useParams({ strict: false });
  const search: FolderPageSearch = useSearch({ strict: false });
  const page = { to: "/folders/$folderId", params: { folderId }, replace: true } as const;
  return {
    search,
    replaceSearch: (next: FolderPageSearch) => void navigate({ ...page, search: next }),
    /** Two controls may change the address before it is drawn again. */
    changeSearch: (change: FolderPageSearch) =>
      void navigate({ ...page, search: (current) => ({ ...(current as FolderPageSearch), ...change }) }),
  };
}
