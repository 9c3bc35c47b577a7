import type {
  ChatAttachment,
  ChatContentBlock,
  ChatEvent,
  ChatEventData,
  ChatFileEvent,
  ChatMessage,
  ChatMessageRequestBlock,
  ChatThinkingBlock,
  ChatToolResultBlock,
  ChatToolUseBlock,
  FileRecord,
  ReactionMap,
  TriggerContextAttachment,
} from "@/api/types";
import { isDismissedPromptsNote } from "@/shared/chat/dismissed-prompts";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { recordGroups } from "../store/record-groups";
import type { Store, StoredRecord } from "../store/store";
import { feedItems } from "./feed-items";
import { addPlace } from "./file-places";
import { userOf } from "./people";
import { pick } from "./pick";

/** A part of a message. Files are named by their id: their addresses end after some days. */
export type StoredBlock =
  | ChatMessageRequestBlock
  | ChatThinkingBlock
  | ChatToolUseBlock
  | ChatToolResultBlock
  | TriggerContextAttachment;

interface Entry extends StoredRecord {
  readonly chat_id: string;
  /** Later than that of every entry before it. */
  readonly created_at: string;
}

export interface MessageEntry extends Entry {
  readonly kind: "message";
  readonly role: ChatMessage["role"];
  readonly content: readonly StoredBlock[];
  readonly user_id: string | null;
  /** Who else has a say in it. */
  readonly said_by?: readonly string[];
  /** Who sent it on behalf of `user_id`. */
  readonly invoked_by_user_id: string | null;
  readonly queued_message_id: string | null;
  readonly idempotency_key?: string | undefined;
  readonly reactions: ReactionMap;
  readonly reactions_version: number;
  /** What wrote it, where that is known. */
  readonly model?: string;
  readonly original?: OriginalAnswer;
}

/** An answer as its model gave it, with the signatures that the same model wants to see again. */
export interface OriginalAnswer {
  readonly model: string;
  readonly content: readonly unknown[];
}

export interface EventEntry extends Entry {
  readonly kind: "event";
  readonly user_id: string | null;
  readonly data: ChatEventData;
}

/** Something left the chat, or a message the queue. Whoever was away hears of it by this. */
export interface RemovalEntry extends Entry {
  readonly kind: "removal";
  readonly removed: "message" | "event" | "queued_message";
  readonly removed_id: string;
}

/** What was said and what happened in a chat, in the order in which everybody heard of it. */
export type ChatEntry = MessageEntry | EventEntry | RemovalEntry;

export const chatLog = recordGroups<ChatEntry>("chat-log", "chat_id");

export function entriesOf(store: Store, chatId: string): readonly ChatEntry[] {
  return chatLog(store).list(chatId);
}

export function isMessage(entry: ChatEntry): entry is MessageEntry {
  return entry.kind === "message";
}

/** The words of a message, without what is attached and without the note about closed questions. */
export function textOf(content: readonly StoredBlock[]): string {
  return content
    .flatMap((block) => (block.type === "text" && !isDismissedPromptsNote(block.text) ? block.text : []))
    .join("\n");
}

/** The stored files that a part of a message shows. */
export function filesIn(block: StoredBlock): string[] {
  if (block.type === "file") return [block.file_id];
  if (block.type !== "file_annotation") return [];
  return block.screenshot_file_id ? [block.file_id, block.screenshot_file_id] : [block.file_id];
}

type WithFiles =
  { readonly chat_id: string; readonly content: readonly StoredBlock[] } | EventEntry | RemovalEntry;

/** Those of a whole message, one that still waits included, or of an event. */
export function filesOf(entry: WithFiles): string[] {
  if ("content" in entry) return entry.content.flatMap(filesIn);
  return "data" in entry && isFileEvent(entry.data) ? [entry.data.file_id] : [];
}

/** Opens the files of a message or an event to the chat's readers. Its sender must be able to open them. */
export function showFilesOf(store: Store, entry: WithFiles): void {
  for (const id of filesOf(entry)) addPlace(store, id, { kind: "chat", id: entry.chat_id });
}

export function messageAnswer(service: ServiceContext, message: MessageEntry): ChatMessage {
  return {
    id: message.id,
    role: message.role,
    created_at: message.created_at,
    content: contentAnswer(service, message.content),
    user: userOf(service, message.user_id),
    invoked_by_user: userOf(service, message.invoked_by_user_id),
    queued_message_id: message.queued_message_id,
    ...keyAnswer(message),
    can_react: message.role !== "tool",
    reactions: message.reactions,
    reactions_version: message.reactions_version,
  };
}

export function keyAnswer({ idempotency_key }: Pick<MessageEntry, "idempotency_key">) {
  return idempotency_key ? { idempotency_key } : {};
}

export function eventAnswer(service: ServiceContext, event: EventEntry): ChatEvent {
  const { id, created_at, user_id, data } = event;
  return {
    id,
    created_at,
    user: userOf(service, user_id),
    data: isFileEvent(data) ? fileEventAnswer(service, data) : data,
  };
}

export function contentAnswer(service: ServiceContext, blocks: readonly StoredBlock[]): ChatContentBlock[] {
  return blocks.map((block) => {
    switch (block.type) {
      case "text":
      case "thinking":
      case "tool_use":
      case "tool_result":
        return block;
      default:
        return { type: "attachment", attachment: attachmentAnswer(service, block) };
    }
  });
}

type StoredAttachment = Exclude<ChatMessageRequestBlock, { type: "text" }> | TriggerContextAttachment;

function attachmentAnswer(service: ServiceContext, block: StoredAttachment): ChatAttachment {
  switch (block.type) {
    case "file":
      return { type: "file", file: fileOf(service, block.file_id) };
    case "file_annotation": {
      const { type, body, target, file_id, screenshot_file_id } = block;
      const screenshot_file = fileOf(service, screenshot_file_id);
      return { type, body, target, file: fileOf(service, file_id), screenshot_file };
    }
    case "feed_item": {
      const { type, feed_item_id } = block;
      const item = feedItems(service.store).get(feed_item_id);
      return { type, feed_item_id, ...(item && pick(item, "kind", "emoji", "icon", "headline")) };
    }
    case "recording":
      return { type: "recording", recording: { id: block.recording_id } };
    default:
      return block;
  }
}

function fileOf(service: ServiceContext, id: string | null | undefined): FileRecord | null {
  const file = id ? files(service.store).get(id) : undefined;
  return file ? fileAnswer(service, file) : null;
}

function isFileEvent(data: ChatEventData): data is ChatFileEvent {
  return data.type === "file_created" || data.type === "file_display";
}

function fileEventAnswer(service: ServiceContext, event: ChatFileEvent): ChatFileEvent {
  const file = fileOf(service, event.file_id);
  return { ...event, download_url: file?.signed_url ?? null, image_sizes: file?.image_sizes ?? null };
}
