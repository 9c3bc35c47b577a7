/*
 * Turns the parts of a composed message into two forms: content blocks that the transcript can
 * draw at once, and plain parts that survive being stored as JSON. Normalized parts can be fed
 * back into the message builder, so a file part may hold either a browser File or a finished
 * record, and both paths tell them apart with instanceof. File records are filled from what the
 * browser knows, with neutral values for the rest.
 */
import type { ChatAttachment, ChatContentBlock, FileRecord } from "@/api/types";
import type { MessagePart } from "@/client/core/chat/message-part";
import type { ChatMessage } from "./chat-message";

/** The message as its writer sees it until the service has it. */
export function buildUserChatMessage(id: string, parts: readonly MessagePart[]): ChatMessage {
  // Taken once, so the message and the file records built for it carry the same time.
  const createdAt = new Date().toISOString();
  return { id, role: "user", created_at: createdAt, content: parts.map((part) => toBlock(part, createdAt)) };
}

/** Parts that can be stored as JSON: of a picked file its name and size stay, its bytes have been uploaded. */
export function normalizeMessageParts(parts: readonly MessagePart[]): MessagePart[] {
  return parts.map((part) => {
    switch (part.type) {
      case "file": {
        const { type, fileId, file } = part;
        // A part that was normalized before already holds a record, which is passed on; this makes
        // normalizing twice harmless.
        if (!(file instanceof File)) return { type, fileId, file };
        // No address is given, because an object URL would be dead after a reload. The record then
        // has neither signed_url nor image_sizes.
        return { type, fileId, file: pickedFileRecord(fileId, file, null, new Date().toISOString()) };
      }
      case "file_annotation": {
        // Naming the fields leaves out whatever else the part carries. A missing screenshot
        // becomes null, since JSON would drop an undefined field.
        const { type, fileId, fileName, fileContentType, body, target, screenshotFileId = null } = part;
        return { type, fileId, fileName, fileContentType, body, target, screenshotFileId };
      }
      case "chat_message_annotation":
        return { type: part.type, body: part.body, target: part.target };
      case "canvas_annotation":
        return { type: part.type, target: part.target };
      default:
        return part;
    }
  });
}

function toBlock(part: MessagePart, createdAt: string): ChatContentBlock {
  if (part.type === "text") return { type: "text", text: part.text };
  return { type: "attachment", attachment: toAttachment(part, createdAt) };
}

function toAttachment(part: Exclude<MessagePart, { type: "text" }>, createdAt: string): ChatAttachment {
  switch (part.type) {
    case "file": {
      const { fileId, file } = part;
      if (!(file instanceof File)) return { type: "file", file };
      // The object URL lets the writer see the file from the page's memory, without waiting for an
      // address from the service.
      const address = URL.createObjectURL(file);
      return { type: "file", file: pickedFileRecord(fileId, file, address, createdAt) };
    }
    case "file_annotation": {
      // The part knows its files by id, name and type only, so their records have size 0 and no
      // address. The screenshot's name is derived: "plan.pdf" gives "plan.pdf-annotation.png".
      const { fileId, fileName, fileContentType, body, target, screenshotFileId } = part;
      return {
        type: "file_annotation",
        body,
        target,
        file: uploadedFileRecord(fileId, fileName, fileContentType, createdAt),
        screenshot_file: screenshotFileId
          ? uploadedFileRecord(screenshotFileId, `${fileName}-annotation.png`, "image/png", createdAt)
          : null,
      };
    }
    case "skill":
      return { type: "skill", canvas_id: part.canvasId, skill_name: part.skillName };
    case "feed_item": {
      const { id, kind, emoji, icon, headline } = part.item;
      return { type: "feed_item", feed_item_id: id, kind, emoji, icon, headline };
    }
    case "action_item":
      return { type: "action_item", action_item_id: part.actionItem.id };
    default:
      return part;
  }
}

/** A file that was just uploaded, whose bytes are at the address. */
export function pickedFileRecord(
  id: string,
  file: File,
  address: string | null,
  createdAt: string,
): FileRecord {
  // There are no scaled versions yet, so a picture uses its one address for all three sizes.
  // Without an address, or for another type of file, image_sizes is null.
  const isImage = file.type.startsWith("image/") && address !== null;
  return {
    ...uploadedFileRecord(id, file.name, file.type, createdAt),
    size: file.size,
    signed_url: address,
    image_sizes: isImage ? { small: address, medium: address, large: address } : null,
  };
}

/**
 * The base for both kinds of record. pickedFileRecord spreads it first and then overrides size,
 * signed_url and image_sizes, so that order matters.
 */
function uploadedFileRecord(id: string, name: string, contentType: string, createdAt: string): FileRecord {
  return {
    id,
    filename: name,
    filepath: name,
    content_type: contentType,
    size: 0,
    signed_url: null,
    image_sizes: null,
    is_listed: true,
    source: null,
    status: "ready",
    created_at: createdAt,
  };
}
