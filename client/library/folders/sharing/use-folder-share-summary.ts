import type { Folder } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { type FolderShareSummary, folderShareSummary } from "./folder-share-summary";

/** What the signed-in person may do with a folder, and who else gets in. Without a folder nobody may do anything. */
export function useFolderShareSummary(folder: Folder | undefined): FolderShareSummary {
  const { user } = useSession();
  const organization = useOrganizationName();
  return folderShareSummary(
    folder?.permissions ?? [],
    user?.id,
    organization,
    folder?.current_permission_level,
  );
}
