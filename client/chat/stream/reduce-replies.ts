import type {
  BlockCloseData,
  BlockOpenData,
  BlockPatchData,
  ChatBlockPatch,
  ChatContentBlock,
  MessageStartData,
  ToolResultEntry,
} from "@/api/types";
import type { ChatMessage, ChatToolUseBlock } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { syntheticMessageId } from "@/client/chat/store/event-messages";
import { isRecord, parseJson } from "@/shared/plain-values";

/** Holds the place of a block that opens after a later one. Nobody sees an empty text. */
const NO_BLOCK: ChatContentBlock = { type: "text", text: "" };

/** A reply begins. After a lost connection it may begin again: what was there of it comes anew. */
export function startReply(
  state: ChatState,
  { message_id: id, created_at, user, invoked_by_user }: MessageStartData,
): ChatState {
  const reply: ChatMessage = { id, role: "assistant", created_at, user, invoked_by_user, content: [] };
  const others = state.pendingMessages.filter((message) => message.id !== id);
  return { ...state, pendingMessages: [...others, reply] };
}

export function openBlock(state: ChatState, { message_id, index, block }: BlockOpenData): ChatState {
  return changeReply(state, message_id, (content) => {
    const gap = Math.max(0, index - content.length);
    const filled = [...content, ...Array<ChatContentBlock>(gap).fill(NO_BLOCK)];
    return filled.toSpliced(index, 1, block);
  });
}

export function patchBlock(state: ChatState, { message_id, index, patch }: BlockPatchData): ChatState {
  return changeBlock(state, message_id, index, (block) => applyBlockPatch(block, patch));
}

export function closeBlock(state: ChatState, { message_id, index, stop_ms }: BlockCloseData): ChatState {
  return changeBlock(state, message_id, index, (block) => {
    const isTimed = block.type === "tool_use" || block.type === "tool_result";
    return isTimed && stop_ms !== undefined ? { ...block, stop_ms } : null;
  });
}

/** A reply was given up, or somebody dropped a message or an event from the chat. */
export function removeEntry(state: ChatState, entryId: string): ChatState {
  const event = state.events.find(({ id }) => id === entryId);
  const messageId = event ? syntheticMessageId(event) : entryId;
  const isOther = ({ id }: ChatMessage) => id !== messageId;
  return {
    ...state,
    events: event ? state.events.filter((other) => other !== event) : state.events,
    pendingMessages: state.pendingMessages.filter(isOther),
    messages: state.messages.filter(isOther),
  };
}

/** The block with what was added to it; nothing when the patch is for another kind of block. */
export function applyBlockPatch(
  block: ChatContentBlock | ChatToolUseBlock,
  patch: ChatBlockPatch,
): ChatContentBlock | null {
  if (patch.type === "text_append") {
    if (block.type === "text") return { ...block, text: block.text + patch.text };
    if (block.type === "thinking") return { ...block, thinking: block.thinking + patch.text };
    return null;
  }
  if (block.type === "tool_use") return withInputChunk(block, patch.json_chunk);
  if (block.type !== "tool_result") return null;
  const entry = parseJson(patch.json_chunk);
  return isToolResultEntry(entry) ? { ...block, content: [...block.content, entry] } : null;
}

function withInputChunk(block: ChatToolUseBlock, chunk: string): ChatToolUseBlock {
  const text = (block._input_chunks ?? "") + chunk;
  // A document can come in thousands of chunks. Only one that closes an object can complete the input.
  const input = chunk.trimEnd().endsWith("}") ? parseJson(text) : undefined;
  return { ...block, _input_chunks: text, ...(isRecord(input) && { input }) };
}

function changeReply(
  state: ChatState,
  messageId: string,
  change: (content: ChatContentBlock[]) => ChatContentBlock[],
): ChatState {
  const place = state.pendingMessages.findIndex(({ id }) => id === messageId);
  const message = state.pendingMessages[place];
  if (!message) return state;
  const next = { ...message, content: change(message.content) };
  return { ...state, pendingMessages: state.pendingMessages.with(place, next) };
}

function changeBlock(
  state: ChatState,
  messageId: string,
  index: number,
  change: (block: ChatContentBlock) => ChatContentBlock | null,
): ChatState {
  const block = state.pendingMessages.find(({ id }) => id === messageId)?.content[index];
  const next = block && change(block);
  return next ? changeReply(state, messageId, (content) => content.with(index, next)) : state;
}

function isToolResultEntry(value: unknown): value is ToolResultEntry {
  if (!isRecord(value)) return false;
  return value.type === "text"
    ? typeof value.text === "string"
    : value.type === "tool_output" && isRecord(value.output);
}
