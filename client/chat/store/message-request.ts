/*
 * Translates a message's content blocks into the request body, one block at a time and in order. A
 * block that has no request form becomes null on the way and is filtered out at the end, so a
 * message can come out with fewer blocks than it had, or none.
 */
import type {
  ChatAttachment,
  ChatContentBlock,
  ChatMessageRequest,
  ChatMessageRequestBlock,
} from "@/api/types";
import type { ChatMessage } from "./chat-message";

/** The message as the service takes it: stored things by reference, and nothing that only the assistant writes. */
export function toChatMessageRequest({ content }: Pick<ChatMessage, "content">): ChatMessageRequest {
  return { content: content.map(toRequestBlock).filter((block) => block !== null) };
}

function toRequestBlock(block: ChatContentBlock): ChatMessageRequestBlock | null {
  if (block.type === "text") return { type: "text", text: block.text };
  // Blocks other than text and attachments, such as "thinking", are left out.
  return block.type === "attachment" ? toReference(block.attachment) : null;
}

function toReference(attachment: ChatAttachment): ChatMessageRequestBlock | null {
  switch (attachment.type) {
    case "file":
      // Without a record there is no id to refer to, so the block is dropped instead of failing
      // the whole message.
      return attachment.file ? { type: "file", file_id: attachment.file.id } : null;
    case "file_annotation": {
      const { type, body, file, target, screenshot_file } = attachment;
      if (!file) return null;
      return (
        file && { type, body, file_id: file.id, target, screenshot_file_id: screenshot_file?.id ?? null }
      );
    }
    case "chat_message_annotation":
      return { type: attachment.type, body: attachment.body, target: attachment.target };
    case "feed_item":
      return { type: attachment.type, feed_item_id: attachment.feed_item_id };
    case "canvas_annotation":
      return { type: attachment.type, target: attachment.target };
    case "recording":
      return attachment.recording ? { type: attachment.type, recording_id: attachment.recording.id } : null;
    case "action_item":
    case "bootstrap_agent":
    case "process_recording":
    case "run_workflow":
    case "skill":
      // These go out whole, with the fields they already have.
      return attachment;
    // Other attachments, such as "canvas_history", are not sent.
    default:
      return null;
  }
}
