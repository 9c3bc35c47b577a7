/*
 * Puts comments on chat messages and on files into an `AttachmentStore`. A comment on a message is
 * complete at once, and so is one on a file without a screenshot. With a screenshot, the entry
 * goes in marked as uploading, and `uploadScreenshot` later swaps it for a finished annotation or
 * takes it out on failure. The entry's `localId` is also its `tempId`, by which progress, result
 * and cancelling find it again.
 */
import { isAbort } from "@/client/core/api/api-error";
import { uploadServiceFile } from "@/client/core/api/upload";
import type {
  FileAnnotationInput,
  NewChatMessageAnnotation,
} from "@/client/core/chat/composer-attachments-context";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type AttachmentStore, newAttachmentId } from "./attachment-store";

export function addChatMessageAnnotation(
  store: AttachmentStore,
  { body, textRange, messageId, selectedText, selectedTextTruncated }: NewChatMessageAnnotation,
): void {
  const target = {
    type: "chat_message",
    message_id: messageId,
    selected_text: selectedText,
    selected_text_truncated: selectedTextTruncated,
  };
  store.set((current) => [
    ...current,
    {
      type: "chat_message_annotation",
      localId: newAttachmentId(),
      body,
      target,
      ...(textRange && { textRange }),
    },
  ]);
}

/** Adds a comment on a file at once; the picture of the place follows. */
export function addFileAnnotation(
  store: AttachmentStore,
  { screenshotFile, screenshotBlobUrl = null, ...annotation }: FileAnnotationInput,
  onAdded: () => void,
): void {
  const localId = newAttachmentId();
  const common = { ...annotation, type: "file_annotation", localId } as const;
  if (!screenshotFile) {
    const noPicture = { screenshotFileId: null, screenshotSignedUrl: null, screenshotBlobUrl: null };
    store.set((current) => [...current, { ...common, ...noPicture }]);
    onAdded();
    return;
  }
  // Kept in the entry as well as given to the request, so that dropping the entry from the store
  // aborts the upload.
  const abortController = new AbortController();
  const upload = { uploading: true, uploadProgress: 0, tempId: localId, abortController } as const;
  store.set((current) => [...current, { ...common, ...upload, screenshotBlobUrl }]);
  onAdded();
  // Not awaited, since the entry already stands in the list; the function catches its own
  // failures.
  void uploadScreenshot(store, localId, screenshotFile, abortController);
}

async function uploadScreenshot(
  store: AttachmentStore,
  localId: string,
  file: File,
  abortController: AbortController,
): Promise<void> {
  try {
    const { id, signedUrl } = await uploadServiceFile(file, {
      abortController,
      onProgress: (uploadProgress) =>
        store.updateUpload(localId, (upload) => ({ ...upload, uploadProgress })),
    });
    // The comment may have been rewritten meanwhile: the entry stays as it is now.
    store.updateUpload(localId, (upload) => {
      // Narrows the type for the lines below; the entries made here are file annotations.
      if (upload.type === "file") return upload;
      // Picked one by one so that `uploading`, `uploadProgress`, `tempId` and `abortController`
      // fall away. A field added to file annotations must be named here too, or it is lost when
      // the upload ends.
      const { fileId, fileName, fileContentType, body, target, screenshotBlobUrl } = upload;
      return {
        type: "file_annotation",
        localId,
        fileId,
        fileName,
        fileContentType,
        body,
        target,
        screenshotFileId: id,
        screenshotSignedUrl: signedUrl,
        screenshotBlobUrl,
      };
    });
  } catch (error) {
    // Runs for aborts as well, and does nothing when the entry is already gone. The toast is kept
    // for real failures.
    store.cancelUpload(localId);
    if (!isAbort(error)) showErrorToast(error, "Could not add annotation");
  }
}
