import type {
  ChatMessage as ServiceMessage,
  ChatToolUseBlock as ServiceToolUseBlock,
  ToolResultEntry,
} from "@/api/types";
import type { AttachmentActivity } from "@/client/core/chat/attachments";
import { compareByCreatedAt } from "@/client/core/chat/message-order";
import { createId } from "@/shared/identifiers";

/** Who changed a file that the assistant shows, and when. */
export type OutputFileHistory = AttachmentActivity;

/** A message of the service, or one that this window made to stand in a transcript. */
export interface ChatMessage extends ServiceMessage {
  /** On messages made from an event that shows a file. */
  readonly _outputFileHistory?: OutputFileHistory;
}

/** A tool call while its input still arrives. */
export interface ChatToolUseBlock extends ServiceToolUseBlock {
  /** The JSON text of the input, as far as it has come. */
  readonly _input_chunks?: string;
}

export type { ToolResultEntry };

const LOCAL_ID_PREFIX = "localmessage";

/** The id of a message that the service doesn't know yet. Its copy comes back under an id of its own. */
export function newMessageId(): string {
  return createId(LOCAL_ID_PREFIX);
}

export function isLocalMessageId(id: string): boolean {
  return id.startsWith(`${LOCAL_ID_PREFIX}_`);
}

/** A message as the newest of its chat, also where the computer's clock is behind the service's. */
export function asNewest(message: ChatMessage, others: readonly ChatMessage[]): ChatMessage {
  const newestMs = Date.parse(others.at(-1)?.created_at ?? "");
  if (!(newestMs >= Date.parse(message.created_at))) return message;
  return { ...message, created_at: new Date(newestMs + 1).toISOString() };
}

/** Puts a message in its place. An older form never replaces a newer one, nor older reactions newer ones. */
export function upsertChatMessage(messages: readonly ChatMessage[], message: ChatMessage): ChatMessage[] {
  const known = messages.find(({ id, role }) => id === message.id && role === message.role);
  if (!known) return insertByCreatedAt(messages, message);
  if (Date.parse(known.created_at) > Date.parse(message.created_at)) return [...messages];

  const others = messages.filter((other) => other !== known);
  const hasNewerReactions = (known.reactions_version ?? 0) > (message.reactions_version ?? 0);
  if (!hasNewerReactions) return insertByCreatedAt(others, message);
  const { reactions, reactions_version } = known;
  return insertByCreatedAt(others, { ...message, reactions, reactions_version });
}

/** Halves the way to its place each time: a page of older history goes in front of all that is there. */
export function insertByCreatedAt<Entry extends Pick<ChatMessage, "id" | "created_at">>(
  entries: readonly Entry[],
  entry: Entry,
): Entry[] {
  let start = 0;
  let end = entries.length;
  while (start < end) {
    const middle = Math.floor((start + end) / 2);
    const other = entries[middle];
    if (other && compareByCreatedAt(other, entry) <= 0) start = middle + 1;
    else end = middle;
  }
  return entries.toSpliced(start, 0, entry);
}
