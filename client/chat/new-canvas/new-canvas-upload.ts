import type { SetStateAction } from "react";
import { isAbort } from "@/client/core/api/api-error";
import { uploadServiceFile } from "@/client/core/api/upload";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { createId } from "@/shared/identifiers";

/** A file of a first message. */
export interface NewCanvasUpload {
  readonly file: File;
  /** The stored file's; empty until the upload is done. */
  readonly id: string;
  readonly isUploading: boolean;
  /** In percents. */
  readonly uploadProgress: number;
  /** A local address of the bytes, for pictures only. */
  readonly blobUrl?: string | undefined;
  readonly abortController?: AbortController | undefined;
  /** A temporary id while the file uploads, afterwards the stored file's id. */
  readonly tempId: string;
}

export type ChangeUploads = (change: SetStateAction<readonly NewCanvasUpload[]>) => void;

export function isReady({ isUploading, id }: NewCanvasUpload): boolean {
  return !isUploading && id !== "";
}

/** Adds files to a message and uploads them side by side. */
export async function addUploads(files: readonly File[], change: ChangeUploads): Promise<void> {
  const entries = files.map(startedUpload);
  change((current) => [...current, ...entries]);
  await Promise.all(entries.map((entry) => upload(entry, change)));
}

/** Ends what is still on its way and frees the bytes that the page holds. */
export function releaseUpload({ blobUrl, abortController }: NewCanvasUpload): void {
  abortController?.abort();
  if (blobUrl) URL.revokeObjectURL(blobUrl);
}

function startedUpload(file: File) {
  return {
    file,
    id: "",
    isUploading: true,
    uploadProgress: 0,
    blobUrl: file.type.startsWith("image/") ? URL.createObjectURL(file) : undefined,
    abortController: new AbortController(),
    tempId: createId("upload"),
  };
}

async function upload(
  { file, tempId, abortController, blobUrl }: ReturnType<typeof startedUpload>,
  change: ChangeUploads,
): Promise<void> {
  const update = (changes: Partial<NewCanvasUpload>) =>
    change((current) => current.map((entry) => (entry.tempId === tempId ? { ...entry, ...changes } : entry)));
  try {
    const { id } = await uploadServiceFile(file, {
      abortController,
      onProgress: (uploadProgress) => update({ uploadProgress }),
    });
    update({ id, tempId: id, isUploading: false, uploadProgress: 100, abortController: undefined });
  } catch (error) {
    if (blobUrl) URL.revokeObjectURL(blobUrl);
    change((current) => current.filter((entry) => entry.tempId !== tempId));
    if (!isAbort(error)) showErrorToast(error);
  }
}
