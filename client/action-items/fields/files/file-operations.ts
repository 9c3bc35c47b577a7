/*
 * Carries files between people, the service and the field's node. Uploads and removals end in
 * changeFiles, which reads the field as it is at that moment and dispatches one transaction. The
 * calls to the service come from the canvas API, where they may be absent: an upload then reports
 * an error, and a download opens the file's view address in a new tab. Failed uploads and
 * downloads are reported through `onError` and not thrown to the caller.
 */
import type { Editor } from "@tiptap/core";
import type { ActionItemFile } from "@/api/types";
import { type CanvasApi, getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { type FileFieldAttributes, fileField } from "@/shared/document/schema/action-items/field-nodes";

/**
 * Called at the moment of the change and not before, since a position goes stale with edits.
 * Undefined means that the node is gone.
 */
type GetPosition = () => number | undefined;

/** Adds files to a field, or puts the last of them in place of its only one. When one fails, none is added. */
export async function uploadFilesToField(
  editor: Editor,
  files: readonly File[],
  getPosition: GetPosition,
  singleFile: boolean,
): Promise<void> {
  const api = getEditorCanvasApi(editor)?.api;
  const { uploadFile } = api ?? {};
  if (!uploadFile) return api?.onError("File upload is not available");
  let uploaded: readonly ActionItemFile[];
  try {
    // Uploads run side by side, yet the result keeps the order of `files`, whichever ends first.
    uploaded = await Promise.all(
      files.map(async (file) => {
        const { id, signedUrl } = await uploadFile(file);
        return { id, title: file.name, content_type: file.type, url: signedUrl };
      }),
    );
  } catch (error) {
    return api?.onError("Failed to upload file. Please try again.", asError(error, "Unknown upload error"));
  }
  // `current` is read after the uploads, so changes made meanwhile survive: [a] that has become
  // [a, c] turns into [a, c, b]. In a single-file field, uploads [x, y] leave [y]. An empty list
  // would clear that field, so callers pass at least one file.
  changeFiles(editor, getPosition, (current) =>
    singleFile ? uploaded.slice(-1) : [...current, ...uploaded],
  );
}

export function removeFileFromField(editor: Editor, getPosition: GetPosition, index: number): void {
  // Makes a copy, as the array in the node's attributes belongs to the document's state and must
  // not be changed in place.
  changeFiles(editor, getPosition, (current) => current.toSpliced(index, 1));
}

/** The field may have moved, or gone, since its files were picked. */
function changeFiles(
  editor: Editor,
  getPosition: GetPosition,
  change: (files: readonly ActionItemFile[]) => readonly ActionItemFile[],
): void {
  if (editor.isDestroyed) return;
  const position = getPosition();
  const node = position === undefined ? null : editor.state.doc.nodeAt(position);
  // Another node may stand at this position by now, and must not get a file list.
  if (position === undefined || node?.type.name !== fileField.name) return;
  const { value } = node.attrs as FileFieldAttributes;
  const { tr } = editor.state;
  tr.setNodeAttribute(position, "value", change(value));
  editor.view.dispatch(tr.setMeta(actionItemAttrChangeMeta, true));
}

interface DownloadRequest {
  readonly fileId: string | undefined;
  readonly filename: string;
  readonly canvasApi: CanvasApi | undefined;
}

export async function downloadFieldFile({ fileId, filename, canvasApi }: DownloadRequest): Promise<void> {
  if (!fileId) return;
  const { downloadFile, onError } = canvasApi?.api ?? {};
  try {
    if (downloadFile) await downloadFile(fileId, filename);
    else window.open(fileViewAddress(fileId, canvasApi), "_blank", "noopener,noreferrer");
  } catch (error) {
    onError?.("Failed to download file. Please try again.", asError(error, "Unknown download error"));
  }
}

/** Saves a text that no service has. */
export function saveText(text: string, filename: string, contentType: string | null): void {
  const address = URL.createObjectURL(new Blob([text], { type: contentType || "text/plain" }));
  const link = document.createElement("a");
  link.href = address;
  link.download = filename;
  link.click();
  URL.revokeObjectURL(address);
}

/** Where a stored picture is shown; none for other files. */
export function pictureAddressOf(file: ActionItemFile, canvasApi: CanvasApi | undefined): string | undefined {
  // Callers pass an empty id for a file that isn't stored.
  if (!file.id || !file.content_type?.startsWith("image/")) return undefined;
  return canvasApi?.api.getInlineFileUrl?.(file.id) ?? file.url ?? fileViewAddress(file.id, canvasApi);
}

function fileViewAddress(fileId: string, canvasApi: CanvasApi | undefined): string {
  // An id "a/b" becomes "/files/a%2Fb/view", so it can't add a step to the path. Without a base
  // address the result is relative to the page's origin.
  return `${canvasApi?.config.apiBaseUrl ?? ""}/files/${encodeURIComponent(fileId)}/view`;
}

function asError(error: unknown, words: string): Error {
  return error instanceof Error ? error : new Error(words, { cause: error });
}

/** Opens the system's dialog to choose files. */
export function openFilePicker(multiple: boolean, onFiles: (files: readonly File[]) => void): void {
  const input = document.createElement("input");
  input.type = "file";
  input.multiple = multiple;
  input.hidden = true;
  input.addEventListener("change", () => {
    input.remove();
    if (input.files?.length) onFiles([...input.files]);
  });
  // Closing the dialog without a choice fires no "change", and the hidden input would stay in the
  // page.
  input.addEventListener("cancel", () => input.remove());
  document.body.append(input);
  input.click();
}
