/*
 * Turns one displayed message into transcript items. The fields that all its items share are built
 * once, then each content block adds none, one or several items under its own block id. Tool calls
 * find their results, events and command output in the records by call id. At the end the
 * message's origin is kept on one item, reactions go to the last text, and neighbouring
 * annotations and files are grouped.
 */
import type { ChatContentBlock, ChatToolResultBlock } from "@/api/types";
import type { ChatMessage, ChatToolUseBlock } from "@/client/chat/store/chat-message";
import type { ExecutionResults, ResourceEvent } from "@/client/chat/store/chat-state";
import {
  isCompactionBlock,
  isDismissedPromptsBlock,
  isInterruptBlock,
  isModelFallbackBlock,
  isReservedMessageBlock,
} from "@/client/core/chat/message-markers";
import { batchedCallIds, expandBatchToolUse } from "./batch-calls";
import { groupAnnotations, groupFileAttachments } from "./group-items";
import { hasInlineComponents, splitInlineComponents } from "./inline-components";
import type { DisplayedMessage } from "./merge-messages";
import { goesOnInBackground, toolOutputOf } from "./tool-output";
import type { ChatTranscriptItem } from "./transcript-item";

/** What else is known of tool calls, by their ids. */
export interface ToolCallRecords {
  readonly results: ReadonlyMap<string, ToolCallResult>;
  readonly resourceEvents: ReadonlyMap<string, readonly ResourceEvent[]>;
  readonly executionResults: ExecutionResults | undefined;
}

export interface ToolCallResult {
  readonly block: ChatToolResultBlock;
  /** The message that holds the final result; none while the tool works. */
  readonly message: ChatMessage | undefined;
}

type BaseItem = Omit<ChatTranscriptItem, "block">;

/** The items of one message in order; a tool's answers belong to its calls and give none. */
export function messageItems(message: DisplayedMessage, records: ToolCallRecords): ChatTranscriptItem[] {
  if (message.role === "tool") return [];
  const base = baseItem(message);
  const items = message.content.flatMap((block, index) =>
    blockItems(block, { ...base, id: message.blockIds[index] ?? message.id }, records),
  );
  // Grouping comes last and keeps the first item's fields. The item with the origin always starts
  // its run, since only thoughts and calls can stand before it, so the origin survives.
  return groupFileAttachments(groupAnnotations(withReactions(withOneOrigin(items), message)));
}

function baseItem(message: ChatMessage): BaseItem {
  // When somebody else started the run, that person is shown as the user and the message's own
  // user moves to `runAsUser`.
  const { user, invoked_by_user: invokedBy, external_ref: externalRef, source } = message;
  return {
    id: message.id,
    originalMessageId: message.id,
    role: message.role === "user" ? "user" : "assistant",
    createdAt: message.created_at,
    user: invokedBy ?? user,
    ...(invokedBy && user && { runAsUser: user }),
    ...(externalRef && { externalRef }),
    ...(source && { source }),
    ...(message._outputFileHistory && { outputFileHistory: message._outputFileHistory }),
  };
}

function blockItems(block: ChatContentBlock, base: BaseItem, records: ToolCallRecords): ChatTranscriptItem[] {
  switch (block.type) {
    case "text":
      return textItems(block, base);
    case "attachment":
      return [{ ...base, id: `${base.id}-attachment`, block, done: true }];
    case "thinking":
      return block.thinking.trim() === "" ? [] : [{ ...base, id: `${base.id}-thinking`, block }];
    case "tool_use":
      return toolItems(block, base, records);
    case "tool_result":
      return [];
  }
}

function textItems(block: Extract<ChatContentBlock, { type: "text" }>, base: BaseItem): ChatTranscriptItem[] {
  // The markers with an item of their own are tried before the test that drops reserved text, so a
  // block that matches both still shows.
  if (isInterruptBlock(block)) return [{ ...base, block: { type: "interrupt" } }];
  if (isCompactionBlock(block)) {
    const { contextCompactionSummary: summary } = block;
    return [{ ...base, block: { type: "context_compaction_complete", summary } }];
  }
  if (isModelFallbackBlock(block))
    return [{ ...base, block: { type: "model_fallback", ...block.modelFallback } }];
  if (isReservedMessageBlock(block) || isDismissedPromptsBlock(block)) return [];
  // Blank text is dropped for the assistant only, and only the assistant's text is searched for
  // components; a user who types such a tag sees it as text.
  if (base.role === "assistant") {
    if (block.text.trim() === "") return [];
    if (hasInlineComponents(block.text)) return splitInlineComponents(base, block);
  }
  return [{ ...base, id: `${base.id}-attachment`, block }];
}

function toolItems(
  block: ChatToolUseBlock,
  base: BaseItem,
  { results, resourceEvents, executionResults }: ToolCallRecords,
): ChatTranscriptItem[] {
  const result = results.get(block.id);
  // Takes the ends of all results in the message, not just this call's. If a stops at 5 and b at 9
  // in one message, both calls get 9. The 0 in the maximum below keeps `stop_ms` a number while
  // nothing has ended.
  const ends = result?.message?.content.flatMap((other) =>
    other.type === "tool_result" ? [other.stop_ms ?? 0] : [],
  );
  // A batch's item gets no output of its own; its result goes to expandBatchToolUse instead.
  const toolOutput = block.name === "batch" ? undefined : toolOutputOf(result?.block);
  const events = resourceEvents.get(block.id);
  // Collects output under the call's own id and the ids of its batched calls; ids without a record
  // are left out.
  const commands = [block.id, ...batchedCallIds(block)].flatMap((id) => {
    const command = executionResults?.[id];
    return command ? [[id, command] as const] : [];
  });
  // A result without a message belongs to a tool that still works, so neither `done` nor `isError`
  // can be set before the message is there.
  const item: ChatTranscriptItem<ChatToolUseBlock> = {
    ...base,
    block: { ...block, stop_ms: Math.max(block.stop_ms ?? 0, ...(ends ?? [])) },
    done: !!result?.message,
    isError: !!result?.message && result.block.is_error === true,
    ...(events && { resourceEvents: events }),
    ...(commands.length > 0 && { executionResultEventsByToolUseId: Object.fromEntries(commands) }),
    ...(toolOutput && { toolOutput }),
    continuesInBackground: goesOnInBackground(toolOutput),
  };
  return [item, ...expandBatchToolUse(item, result?.block)];
}

/** Where a message came from is told once, beside the first thing that people read of it. */
function withOneOrigin(items: readonly ChatTranscriptItem[]): ChatTranscriptItem[] {
  // Thoughts and calls don't count as read. In a message made of these alone nothing is found, and
  // no item keeps the origin.
  const first = items.find(({ block }) => block.type !== "thinking" && block.type !== "tool_use");
  return items.map((item) => {
    if (item === first || !(item.externalRef || item.source)) return item;
    const { externalRef: _, source: __, ...others } = item;
    return others;
  });
}

function withReactions(
  items: readonly ChatTranscriptItem[],
  { reactionMessages }: DisplayedMessage,
): ChatTranscriptItem[] {
  // When a text was split around components, this is its last text piece.
  const last = items.findLast(({ block }) => block.type === "text");
  // One message that can take reactions is enough for the whole list to be attached.
  if (!last || !reactionMessages.some((message) => message.can_react)) return [...items];
  return items.map((item) => (item === last ? { ...item, reactionMessages } : item));
}
