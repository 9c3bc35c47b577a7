import {
  attachmentKey,
  type CanvasAnnotationAttachment,
  type ComposerAttachment,
  type FileAnnotationAttachment,
  isUploading,
  type UploadingAttachment,
} from "@/client/core/chat/composer-attachment";
import type { AttachmentsUpdate } from "@/client/core/chat/composer-attachments-context";
import { createId } from "@/shared/identifiers";

/**
 * The attachments of one unsent message. They can be read between two drawings, since uploads and the send road must
 * never work from an older list.
 */
export class AttachmentStore {
  /** The id of the one attachment that follows what is selected in the canvas. */
  readonly selectionId = newAttachmentId();
  /** Takes the selection in the canvas back; set while an editor is followed. */
  collapseSelection: () => void = () => {};

  #attachments: readonly ComposerAttachment[] = [];
  /** Attachments of the message that was being written before an earlier one was edited. Their uploads go on. */
  #waiting: readonly ComposerAttachment[] = [];
  readonly #listeners = new Set<() => void>();

  readonly get = (): readonly ComposerAttachment[] => this.#attachments;

  get waiting(): readonly ComposerAttachment[] {
    return this.#waiting;
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  readonly set = (update: AttachmentsUpdate): void => {
    const next = typeof update === "function" ? update(this.#attachments) : update;
    if (next === this.#attachments) return;
    this.#attachments = next;
    for (const tell of this.#listeners) tell();
  };

  readonly replace = (attachments: readonly ComposerAttachment[]): void => {
    this.collapseSelection();
    const former = this.#attachments;
    this.set(attachments);
    former.filter((attachment) => !attachments.includes(attachment)).forEach(release);
  };

  /** Takes away the attachments of the message being written while an earlier message is edited. */
  readonly setAside = (): void => {
    this.#waiting = this.#attachments.filter((attachment) => !this.isSelection(attachment));
    this.set((current) => current.filter(this.isSelection));
  };

  /** Puts back what was set aside, before what is kept of the list. */
  readonly bringBack = (isKept: (attachment: ComposerAttachment) => boolean = () => true): void => {
    const waiting = this.#waiting;
    this.#waiting = [];
    const dropped = this.#attachments.filter((attachment) => !isKept(attachment));
    this.set((current) => [...waiting, ...current.filter(isKept)]);
    dropped.forEach(release);
  };

  /** Empties the list but for attachments that still upload, and gives what it took out to be sent. */
  readonly takeComplete = (): ComposerAttachment[] => {
    this.bringBack();
    const complete = this.#attachments.filter(
      (attachment) => !isUploading(attachment) && !this.isSelection(attachment),
    );
    this.set((current) => current.filter((attachment) => !complete.includes(attachment)));
    return complete;
  };

  /** Lets go of what went out with a message. Files that were still on their way stay for the next one. */
  readonly removeSent = (attachments: readonly ComposerAttachment[]): void => {
    const isSent = oneOfSent(attachments);
    if (attachments.some(this.isSelection)) this.collapseSelection();
    const dropped = this.#attachments.filter(isSent);
    this.set((current) => (dropped.length > 0 ? current.filter((one) => !isSent(one)) : current));
    dropped.forEach(release);
  };

  /** The same when an earlier message has come back since. */
  readonly removeSentFromWaiting = (attachments: readonly ComposerAttachment[]): void => {
    const isSent = oneOfSent(attachments);
    const dropped = this.#waiting.filter(isSent);
    this.#waiting = this.#waiting.filter((one) => !isSent(one));
    dropped.forEach(release);
  };

  readonly clear = (): void => this.replace([]);

  readonly clearAnnotations = (): void => {
    this.replace(this.#attachments.filter(({ type }) => type === "file" || type === "action_item"));
  };

  readonly delete = (attachment: ComposerAttachment): void => {
    if (this.isSelection(attachment)) this.collapseSelection();
    const key = attachmentKey(attachment);
    const isMeant = (other: ComposerAttachment) => attachmentKey(other) === key;
    this.#attachments.filter(isMeant).forEach(release);
    this.set((current) => current.filter((other) => !isMeant(other)));
  };

  /** Drops the entry of a running upload; nothing when there is none any more. */
  readonly cancelUpload = (tempId: string): void => {
    [...this.#waiting, ...this.#attachments].filter((one) => isUpload(one, tempId)).forEach(release);
    this.#changeAll((attachments) => attachments.filter((one) => !isUpload(one, tempId)));
  };

  /** Changes the entry of a running upload. One that was cancelled meanwhile stays away. */
  readonly updateUpload = (
    tempId: string,
    update: (upload: UploadingAttachment) => ComposerAttachment,
  ): void => {
    this.#changeAll((attachments) => attachments.map((one) => (isUpload(one, tempId) ? update(one) : one)));
  };

  #changeAll(change: (attachments: readonly ComposerAttachment[]) => readonly ComposerAttachment[]): void {
    this.#waiting = change(this.#waiting);
    this.set(change);
  }

  readonly updateAnnotationBody = ({ localId }: FileAnnotationAttachment, body: string): void => {
    this.set((current) =>
      current.map((attachment) =>
        attachment.type === "file_annotation" && attachment.localId === localId
          ? { ...attachment, body }
          : attachment,
      ),
    );
  };

  /** Puts the passage that is selected in the canvas at the front, in place of the one selected before. */
  readonly setSelection = (selection: CanvasAnnotationAttachment | null): void => {
    this.set((current) => {
      const place = current.findIndex(this.isSelection);
      if (place < 0) return selection ? [selection, ...current] : current;
      return current.toSpliced(place, 1, ...(selection ? [selection] : []));
    });
  };

  readonly isSelection = (attachment: ComposerAttachment): boolean =>
    attachment.type === "canvas_annotation" && attachment.localId === this.selectionId;
}

export function newAttachmentId(): string {
  return createId("attachment");
}

function isUpload(attachment: ComposerAttachment, tempId: string): attachment is UploadingAttachment {
  return isUploading(attachment) && attachment.tempId === tempId;
}

/** Files that are still on their way don't go out with a message. */
function oneOfSent(attachments: readonly ComposerAttachment[]): (attachment: ComposerAttachment) => boolean {
  const sent = attachments.filter((attachment) => !isUploading(attachment)).map(attachmentKey);
  return (attachment) => sent.includes(attachmentKey(attachment));
}

/** Ends an attachment's upload and frees the bytes that the page holds for it. */
function release(attachment: ComposerAttachment): void {
  if (isUploading(attachment)) attachment.abortController.abort();
  const address =
    attachment.type === "file_annotation"
      ? attachment.screenshotBlobUrl
      : "blobUrl" in attachment && attachment.blobUrl;
  if (address) URL.revokeObjectURL(address);
}
