/*
 * Turns a file event of the chat into what views draw: an attachment block shaped like that of a
 * stored file, and separately who changed the file and when. A type guard picks out the
 * attachments that stand for a canvas's history.
 */
import type {
  CanvasHistoryAttachment,
  ChatAttachmentBlock,
  ChatContentBlock,
  ChatFileEvent,
} from "@/api/types";

/** Who changed a file that the assistant shows, and when. */
export interface AttachmentActivity {
  readonly action: string | null;
  readonly authorName: string | null;
  readonly modifiedAt: string;
  readonly canvasAttachmentId: string | null;
  readonly version: number | null;
}

/** A file that the assistant shows or made, as the attachment of a message. */
export function fileEventToAttachmentBlock(event: ChatFileEvent, createdAt: string): ChatAttachmentBlock {
  return {
    type: "attachment",
    attachment: {
      type: "file",
      file: {
        id: event.file_id,
        filename: event.filename,
        filepath: event.filename,
        content_type: event.content_type,
        size: event.size,
        signed_url: event.download_url,
        image_sizes: event.image_sizes ?? null,
        is_listed: true,
        source: null,
        created_at: createdAt,
        status: "ready",
      },
    },
  };
}

export function attachmentActivityInfo(event: ChatFileEvent, eventTime: string): AttachmentActivity {
  // A created file that has a canvas attachment id doesn't count as new, so its event time is
  // shown. Without that id, a file made at 08:00 and shown at 12:00 gives 08:00, or 12:00 if its
  // creation time is missing.
  const isNewFile = event.action === "created" && !event.canvas_attachment_id;
  return {
    action: event.action ?? null,
    authorName: event.author?.name ?? null,
    modifiedAt: (isNewFile && event.file_created_at) || eventTime,
    canvasAttachmentId: event.canvas_attachment_id ?? null,
    version: event.canvas_attachment_version ?? null,
  };
}

export function isCanvasHistoryAttachment(
  block: ChatContentBlock,
): block is ChatAttachmentBlock & { attachment: CanvasHistoryAttachment } {
  // The block's own type is checked first, because only attachment blocks are known to have an
  // attachment to look into.
  return block.type === "attachment" && block.attachment.type === "canvas_history";
}
