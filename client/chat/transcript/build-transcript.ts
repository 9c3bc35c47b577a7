import { equalityDeep } from "lib0/function";
import { type ChatMessage, upsertChatMessage } from "@/client/chat/store/chat-message";
import type {
  ChatState,
  ExecutionResults,
  ResourceEvent,
  ToolResourceEvent,
} from "@/client/chat/store/chat-state";
import { hasSameEntries } from "@/shared/plain-values";
import { batchedCallIds } from "./batch-calls";
import { groupOutputFiles, mergeResourceToolItems } from "./group-items";
import { mergeAssistantTextMessages } from "./merge-messages";
import { messageItems, type ToolCallRecords, type ToolCallResult } from "./message-items";
import { foldThinking } from "./thinking-items";
import { type ChatTranscriptItem, placeholderItem } from "./transcript-item";

/** The items of one turn, a user's message and all that followed, as they were last built. */
interface BuiltTurn {
  /** Everything that its items were made of. */
  readonly sources: readonly unknown[];
  readonly items: readonly ChatTranscriptItem[];
}

/** Turns by their first messages. Long chats grow at their end: all turns before the last are built once. */
const builtTurns = new WeakMap<ChatMessage, BuiltTurn>();
const placeholders = new WeakMap<ChatTranscriptItem, ChatTranscriptItem>();

type TranscriptSource = Pick<
  ChatState,
  "messages" | "pendingMessages" | "isLoading" | "resourceEvents" | "executionResultEventsByToolUseId"
>;

/** The transcript of a chat, with the replies that are being written. */
export function chatTranscriptItems(chat: TranscriptSource): ChatTranscriptItem[] {
  const { isLoading, resourceEvents, executionResultEventsByToolUseId } = chat;
  return buildChatTranscriptItems(
    withPendingMessages(chat),
    isLoading,
    resourceEvents,
    executionResultEventsByToolUseId,
  );
}

/** The messages of a chat in the order of time, with the replies that are being written. */
export function withPendingMessages({
  messages,
  pendingMessages,
}: Pick<TranscriptSource, "messages" | "pendingMessages">): readonly ChatMessage[] {
  return pendingMessages.reduce(upsertChatMessage, messages);
}

/**
 * What people see of the messages. Items that didn't change are the same objects as before, so their views rest.
 * @param messages In the order of time.
 */
export function buildChatTranscriptItems(
  messages: readonly ChatMessage[],
  isLoading: boolean,
  resourceEvents: readonly ToolResourceEvent[] = [],
  executionResults?: ExecutionResults,
): ChatTranscriptItem[] {
  const records: ToolCallRecords = {
    results: indexResults(messages),
    resourceEvents: indexResourceEvents(resourceEvents),
    executionResults,
  };
  const turns = splitTurns(messages);
  const items = turns.flatMap((turn, index) =>
    turnItems(turn, isLoading && index === turns.length - 1, records),
  );
  const last = items.at(-1);
  const isWaiting = last?.role === "user" || last?.done;
  if (!isLoading || !last || !isWaiting || last.block.type === "thinking") return items;
  return [...items, placeholderAfter(last)];
}

function turnItems(
  messages: readonly ChatMessage[],
  isLoading: boolean,
  records: ToolCallRecords,
): readonly ChatTranscriptItem[] {
  const first = messages[0] as ChatMessage;
  const known = builtTurns.get(first);
  const sources = [isLoading, ...messages, ...messages.flatMap((message) => recordsOf(message, records))];
  if (known && hasSameEntries(known.sources, sources)) return known.items;

  const shown = mergeAssistantTextMessages(messages).flatMap((message) => messageItems(message, records));
  const built = mergeResourceToolItems(groupOutputFiles(foldThinking(shown, isLoading)));
  const items = keepUnchanged(known?.items, built);
  builtTurns.set(first, { sources, items });
  return items;
}

/** The output, found records and files of the message's tool calls. */
function recordsOf(
  { content }: ChatMessage,
  { results, resourceEvents, executionResults }: ToolCallRecords,
): unknown[] {
  return content.flatMap((block) => {
    if (block.type !== "tool_use") return [];
    const result = results.get(block.id);
    const ids = [block.id, ...batchedCallIds(block)];
    return [
      result?.block,
      result?.message,
      ...(resourceEvents.get(block.id) ?? []),
      ...ids.map((id) => executionResults?.[id]),
    ];
  });
}

/** Nothing of one turn is ever drawn together with another: each begins with what a user said. */
function splitTurns(messages: readonly ChatMessage[]): ChatMessage[][] {
  const turns: ChatMessage[][] = [];
  for (const message of messages) {
    const turn = turns.at(-1);
    if (turn && message.role !== "user") turn.push(message);
    else turns.push([message]);
  }
  return turns;
}

function indexResults(messages: readonly ChatMessage[]): Map<string, ToolCallResult> {
  const results = new Map<string, ToolCallResult>();
  for (const message of messages) {
    for (const block of message.content) {
      if (block.type !== "tool_result" || results.get(block.tool_use_id)?.message) continue;
      const isFinal = !block.isRunning;
      if (isFinal || !results.has(block.tool_use_id)) {
        results.set(block.tool_use_id, { block, message: isFinal ? message : undefined });
      }
    }
  }
  return results;
}

function indexResourceEvents(events: readonly ToolResourceEvent[]): Map<string, ResourceEvent[]> {
  const byCall = new Map<string, ResourceEvent[]>();
  for (const { event, toolUseId } of events) {
    if (toolUseId === undefined) continue;
    const known = byCall.get(toolUseId);
    if (known) known.push(event);
    else byCall.set(toolUseId, [event]);
  }
  return byCall;
}

function keepUnchanged(
  known: readonly ChatTranscriptItem[] = [],
  items: readonly ChatTranscriptItem[],
): readonly ChatTranscriptItem[] {
  const knownById = new Map(known.map((item) => [item.id, item]));
  return items.map((item) => {
    const before = knownById.get(item.id);
    if (!before) return item;
    if (equalityDeep(before, item)) return before;
    return item.childItems
      ? { ...item, childItems: keepUnchanged(before.childItems, item.childItems) }
      : item;
  });
}

/** Stands for the answer that is to come, and keeps the time at which the waiting began. */
function placeholderAfter(item: ChatTranscriptItem): ChatTranscriptItem {
  const placeholder = placeholders.get(item) ?? placeholderItem(new Date().toISOString());
  placeholders.set(item, placeholder);
  return placeholder;
}
