import { appQueryClient } from "@/client/core/api/queries";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { folderShareSummary } from "@/client/library/folders/sharing/folder-share-summary";

interface MeetingFolderOptions {
  /** Chosen for the event, perhaps by a colleague. */
  readonly preferredFolderId: string | null | undefined;
  readonly userId: string | undefined;
}

/** The folder for a meeting's notes; none when the person can't write there, since the notes matter more. */
export async function resolveMeetingFolderId({
  preferredFolderId,
  userId,
}: MeetingFolderOptions): Promise<string | undefined> {
  if (!preferredFolderId) return undefined;
  try {
    const { data: folder } = await appQueryClient.fetchQuery(folderQueryOptions(preferredFolderId));
    const { permissions = [], current_permission_level: level } = folder;
    return folderShareSummary(permissions, userId, "", level).canEdit ? folder.id : undefined;
  } catch {
    // It was deleted, or is hidden from the person.
    return undefined;
  }
}
