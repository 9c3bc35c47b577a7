import { withoutPageAddress } from "@/client/chat/store/chat-storage";
import { pickedFileRecord } from "@/client/chat/store/message-parts";
import { type ComposerAttachment, isUploading } from "@/client/core/chat/composer-attachment";

/** An attachment without what ends with the page. Of a file whose bytes aren't with the service nothing is left. */
export function lastingAttachment(attachment: ComposerAttachment): ComposerAttachment[] {
  if (attachment.type === "file_annotation") {
    const { type, localId, fileId, fileName, fileContentType, body, target } = attachment;
    // A comment matters more than its picture.
    const { screenshotFileId = null, screenshotSignedUrl = null } = isUploading(attachment) ? {} : attachment;
    const picture = { screenshotFileId, screenshotSignedUrl, screenshotBlobUrl: null };
    return [{ type, localId, fileId, fileName, fileContentType, body, target, ...picture }];
  }
  if (attachment.type !== "file") return [attachment];
  if (isUploading(attachment)) return [];
  if (!("signedUrl" in attachment)) return [{ ...attachment, file: withoutPageAddress(attachment.file) }];
  const { type, fileId, file, signedUrl } = attachment;
  return [{ type, fileId, file: pickedFileRecord(fileId, file, signedUrl, new Date().toISOString()) }];
}
