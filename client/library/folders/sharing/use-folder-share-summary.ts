import type { Folder } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { type FolderShareSummary, folderShareSummary } from "./folder-share-summary";

/** What the signed-in person may do with a folder, and who else gets in. Without a folder nobody may do anything. */
export function useFolderShareSummary(folder: Folder | undefined): FolderShareSummary {
  const { user } = useSession();
  return folderShareSummary(
    folder?.permissions ?? [],
    user?.id,
    user?.organization?.name || "your organization",
  );
}
