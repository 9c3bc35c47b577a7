/*
 * Shows picked files in a message at once and then replaces each placeholder with its stored form.
 * The temporary id ties an entry to its progress reports, its result and its removal, so uploads
 * may finish in any order.
 */
import { isAbort } from "@/client/core/api/api-error";
import { uploadServiceFile } from "@/client/core/api/upload";
import type { UploadingFileAttachment } from "@/client/core/chat/composer-attachment";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type AttachmentStore, newAttachmentId } from "./attachment-store";

/** Adds files to a message and uploads them side by side. Resolves when each has arrived or failed. */
export async function uploadComposerFiles(store: AttachmentStore, files: readonly File[]): Promise<void> {
  const entries = files.map(startedEntry);
  // The entries must be in the store before uploading starts, because progress and results are
  // written to them by tempId.
  store.set((current) => [...current, ...entries]);
  // One failed file doesn't cut the wait short: upload catches its own error instead of rejecting.
  await Promise.all(entries.map((entry) => upload(store, entry)));
}

function startedEntry(file: File): UploadingFileAttachment {
  return {
    type: "file",
    file,
    uploading: true,
    uploadProgress: 0,
    blobUrl: file.type.startsWith("image/") ? URL.createObjectURL(file) : null,
    tempId: newAttachmentId(),
    abortController: new AbortController(),
  };
}

async function upload(
  store: AttachmentStore,
  { tempId, file, abortController, blobUrl }: UploadingFileAttachment,
): Promise<void> {
  try {
    const { id, signedUrl } = await uploadServiceFile(file, {
      abortController,
      onProgress: (uploadProgress) => store.updateUpload(tempId, (upload) => ({ ...upload, uploadProgress })),
    });
    const stored = { type: "file", file, fileId: id, uploading: false, signedUrl, blobUrl } as const;
    store.updateUpload(tempId, () => stored);
  } catch (error) {
    // The entry goes in either case, but an aborted upload leaves without an error message.
    store.cancelUpload(tempId);
    if (!isAbort(error)) showErrorToast(error);
  }
}
