import type { FileRecord } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { downloadStoredFile } from "./stored-files";

/** Saves a stored file for somebody who asked for it, and tells them when that fails. */
export async function downloadFile({ id, filename }: Pick<FileRecord, "id" | "filename">): Promise<void> {
  try {
    await downloadStoredFile(id, filename);
  } catch (error) {
    showErrorToast(error, "Failed to download file");
  }
}
