import { useNavigate, useParams, useRouter, useSearch } from "@tanstack/react-router";
import type { FolderPageSearch } from "./folder-search";

/** What the address of the folder's page says. It changes in place: the way back leads out of the folder. */
export function useFolderSearch() {
  const navigate = useNavigate();
  const router = useRouter();
  const { folderId = "" } = useParams({ strict: false });
  const search: FolderPageSearch = useSearch({ strict: false });
  const page = { to: "/folders/$folderId", params: { folderId }, replace: true } as const;
  return {
    search,
    replaceSearch: (next: FolderPageSearch) => void navigate({ ...page, search: next }),
    changeSearch(change: FolderPageSearch) {
      // What was typed last mustn't call anybody back who is on the way to a canvas.
      if (!router.latestLocation.pathname.startsWith(`/folders/${folderId}`)) return;
      // Two controls may change the address before it is drawn again.
      void navigate({ ...page, search: (current) => ({ ...(current as FolderPageSearch), ...change }) });
    },
  };
}
