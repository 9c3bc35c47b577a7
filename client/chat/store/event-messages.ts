import type { ChatAttachment, ChatEvent } from "@/api/types";
import { actionItemDisplayPlacement } from "@/client/core/chat/action-item-placement";
import { attachmentActivityInfo, fileEventToAttachmentBlock } from "@/client/core/chat/attachments";
import {
  makeCompactionMessage,
  makeInterruptMessage,
  makeModelFallbackMessage,
} from "@/client/core/chat/message-markers";
import type { ChatMessage } from "./chat-message";

interface EventMessageOptions {
  /** Proposed changes may stand in the chat instead of the document. */
  readonly inlineChatChangeProposalsEnabled?: boolean;
  readonly hasExistingActionItemMessage?: (actionItemId: string) => boolean;
}

const ID_PREFIX = "synthetic_";

/** Something that happened in the chat, as a message that stands for it in the transcript. */
export function chatEventToSyntheticMessage(
  event: ChatEvent,
  { inlineChatChangeProposalsEnabled = false, hasExistingActionItemMessage }: EventMessageOptions = {},
): ChatMessage | null {
  const { created_at: createdAt, data } = event;
  const id = syntheticMessageId(event);

  switch (data.type) {
    case "action_item_upsert": {
      const { action_item_id: itemId, data: item, display_location: location } = data;
      const placement = actionItemDisplayPlacement(item, location, inlineChatChangeProposalsEnabled);
      if (placement === "none" || data.shown_before) return null;
      if (placement === "chat" && hasExistingActionItemMessage?.(itemId)) return null;
      return attachmentMessage(id, createdAt, { type: "action_item", action_item_id: itemId });
    }
    case "attachment":
      return attachmentMessage(id, createdAt, data.attachment);
    case "file_display":
    case "file_created": {
      const message: ChatMessage = {
        id,
        role: "assistant",
        created_at: createdAt,
        content: [fileEventToAttachmentBlock(data, createdAt)],
      };
      if (data.type === "file_created") return message;
      return { ...message, _outputFileHistory: attachmentActivityInfo(data, createdAt) };
    }
    case "interrupt":
      return makeInterruptMessage(createdAt, id, event.user);
    case "context_compaction_complete":
      return makeCompactionMessage(createdAt, id, data.summary ?? "");
    case "model_fallback":
      return makeModelFallbackMessage(createdAt, id, data.failed_model, data.replacement_model);
    default:
      return null;
  }
}

/** The id of the message that stands for an event. */
export function syntheticMessageId({ id, data }: ChatEvent): string {
  if (data.type !== "attachment" || data.attachment.type !== "canvas_history") return ID_PREFIX + id;
  // A version is announced by more than one event and shown once.
  return `${ID_PREFIX}canvas_history_${data.attachment.history_id}`;
}

/** Whether a message was made from an event here: the service knows it by the event's id only. */
export function isSyntheticMessageId(id: string): boolean {
  return id.startsWith(ID_PREFIX);
}

function attachmentMessage(id: string, createdAt: string, attachment: ChatAttachment): ChatMessage {
  return {
    id,
    role: "assistant",
    created_at: createdAt,
    content: [{ type: "attachment", attachment }],
  };
}
