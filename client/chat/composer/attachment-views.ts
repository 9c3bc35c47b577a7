/*
 * Turns composer attachments into the plain values that views draw. `annotationView` maps comments
 * on messages itself and hands those on files to `toPendingAnnotationView`, while `fileView`
 * brings fresh and stored files to the same shape.
 */
import type { AnnotationViewModel } from "@/client/chat/panel/annotations/annotation-view-model";
import { toPendingAnnotationView } from "@/client/chat/panel/annotations/pending-annotation-view";
import type {
  ComposerAttachment,
  StoredFileAttachment,
  UploadedFileAttachment,
} from "@/client/core/chat/composer-attachment";
import type { ShownPicture } from "./picture-dialog";

/** A comment as the list of comments shows it; nothing for other attachments. */
export function annotationView(
  attachment: ComposerAttachment,
  openScreenshot: (picture: ShownPicture) => void,
): AnnotationViewModel | null {
  if (attachment.type === "chat_message_annotation") {
    const { localId: id, target, body } = attachment;
    return { kind: "chat_message", id, selectedText: target.selected_text ?? "", body };
  }
  if (attachment.type !== "file_annotation") return null;
  // The screenshot opens under the name of the file that was commented on.
  return toPendingAnnotationView(attachment, (address) =>
    openScreenshot({ name: attachment.fileName, address }),
  );
}

interface FileView {
  readonly name: string;
  /** The address of a picture's bytes; nothing for other files. */
  readonly address: string | null;
}

export function fileView({ file, ...attachment }: UploadedFileAttachment | StoredFileAttachment): FileView {
  // A `File` of the browser is shown from its blob address, if the attachment has one. A stored
  // file uses its medium picture, and null when it has no sizes.
  if (file instanceof File) {
    return { name: file.name, address: "blobUrl" in attachment ? attachment.blobUrl : null };
  }
  return { name: file.filename, address: file.image_sizes?.medium ?? null };
}
