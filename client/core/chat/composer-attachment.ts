import type { ActionItem, AnnotationTarget, FileRecord } from "@/api/types";

interface RunningUpload {
  readonly uploading: true;
  /** In whole percents. */
  readonly uploadProgress: number;
  readonly tempId: string;
  readonly abortController: AbortController;
}

export type UploadingFileAttachment = RunningUpload & {
  readonly type: "file";
  readonly file: File;
  /** A local address of a picture's bytes. */
  readonly blobUrl: string | null;
};

export interface UploadedFileAttachment {
  readonly type: "file";
  readonly file: File;
  readonly fileId: string;
  readonly uploading: false;
  readonly signedUrl: string;
  readonly blobUrl: string | null;
}

/** Came back with a message that is written anew. */
export interface StoredFileAttachment {
  readonly type: "file";
  readonly file: FileRecord;
  readonly fileId: string;
  readonly uploading?: false;
}

interface FileAnnotation {
  readonly type: "file_annotation";
  readonly localId: string;
  readonly fileId: string;
  readonly fileName: string;
  readonly fileContentType: string;
  /** The comment. */
  readonly body: string;
  readonly target: AnnotationTarget;
  readonly screenshotBlobUrl: string | null;
}

export type UploadingFileAnnotation = FileAnnotation & RunningUpload;

export interface ReadyFileAnnotation extends FileAnnotation {
  readonly uploading?: false;
  readonly screenshotFileId: string | null;
  readonly screenshotSignedUrl: string | null;
}

export type FileAnnotationAttachment = UploadingFileAnnotation | ReadyFileAnnotation;

/** Where a quoted passage stands in its message, for as long as the message is on show. */
export interface TextRange {
  readonly start: number;
  readonly end: number;
}

export interface ChatMessageAnnotationAttachment {
  readonly type: "chat_message_annotation";
  readonly localId: string;
  readonly body: string;
  readonly target: AnnotationTarget;
  readonly textRange?: TextRange;
}

export interface CanvasAnnotationAttachment {
  readonly type: "canvas_annotation";
  readonly localId: string;
  readonly target: AnnotationTarget;
}

export interface ActionItemAttachment {
  readonly type: "action_item";
  readonly actionItem: ActionItem;
}

/** What a message takes along beside its text, while it is being written. */
export type ComposerAttachment =
  | UploadingFileAttachment
  | UploadedFileAttachment
  | StoredFileAttachment
  | FileAnnotationAttachment
  | ChatMessageAnnotationAttachment
  | CanvasAnnotationAttachment
  | ActionItemAttachment;

export type UploadingAttachment = UploadingFileAttachment | UploadingFileAnnotation;

export function isUploading(attachment: ComposerAttachment): attachment is UploadingAttachment {
  return "uploading" in attachment && attachment.uploading === true;
}

/** Tells attachments apart. A file gets another key once it is stored. */
export function attachmentKey(attachment: ComposerAttachment): string {
  if ("localId" in attachment) return attachment.localId;
  if (attachment.type === "action_item") return attachment.actionItem.id;
  return isUploading(attachment) ? attachment.tempId : attachment.fileId;
}
