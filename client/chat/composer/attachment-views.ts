import type { AnnotationViewModel } from "@/client/chat/panel/annotations/annotation-preview";
import {
  type ComposerAttachment,
  isUploading,
  type StoredFileAttachment,
  type UploadedFileAttachment,
} from "./composer-attachment";

/** A comment as the list of comments shows it; nothing for other attachments. */
export function annotationView(attachment: ComposerAttachment): AnnotationViewModel | null {
  if (attachment.type === "chat_message_annotation") {
    const { localId: id, target, body } = attachment;
    return { kind: "chat_message", id, selectedText: target.selected_text ?? "", body };
  }
  if (attachment.type !== "file_annotation") return null;
  const { localId: id, fileName, fileContentType: contentType, body } = attachment;
  const upload = isUploading(attachment) && { uploading: true, uploadProgress: attachment.uploadProgress };
  return { kind: "file", id, fileName, contentType, body, ...upload };
}

export interface FileView {
  readonly name: string;
  /** Where a picture's bytes are; nothing for other files. */
  readonly address: string | null;
}

export function fileView({ file, ...attachment }: UploadedFileAttachment | StoredFileAttachment): FileView {
  if (file instanceof File) {
    return { name: file.name, address: "blobUrl" in attachment ? attachment.blobUrl : null };
  }
  return { name: file.filename, address: file.image_sizes?.medium ?? null };
}
