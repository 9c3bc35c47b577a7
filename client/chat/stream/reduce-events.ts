import type { ActionItemUpsertEvent, ChatEvent, MessageReactionsUpdatedEvent } from "@/api/types";
import { type ChatMessage, insertByCreatedAt, upsertChatMessage } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { chatEventToSyntheticMessage } from "@/client/chat/store/event-messages";
import { awaitsAssistant } from "@/client/chat/store/optimistic-messages";
import { actionItemDisplayPlacement } from "@/client/core/chat/action-item-placement";

export interface ChatEventOptions {
  /** Proposed changes may stand in the chat instead of the document. */
  readonly inlineChatChangeProposalsEnabled?: boolean;
}

/** Something happened in the chat: it enters the chat's events and, where people should see it, the transcript. */
export function applyChatEvent(
  before: ChatState,
  event: ChatEvent,
  options: ChatEventOptions,
  { isLiveEvent }: { readonly isLiveEvent: boolean },
): ChatState {
  const isKnown = before.events.some(({ id }) => id === event.id);
  const events = before.events.filter(({ id }) => id !== event.id);
  const state: ChatState = { ...before, events: insertByCreatedAt(events, event) };

  if (event.data.type === "message_reactions_updated") return applyReactions(state, event.data);

  const message = chatEventToSyntheticMessage(event, options);
  const others =
    message && !isLiveEvent ? withoutEarlierItem(state.messages, event, options) : state.messages;
  const messages = message ? upsertChatMessage(others, message) : state.messages;
  return applyProgress({ ...state, messages }, event, { isLiveEvent, isKnown });
}

function applyReactions(state: ChatState, data: MessageReactionsUpdatedEvent): ChatState {
  const { message_id, reactions, reactions_version } = data;
  const message = state.messages.find(({ id, role }) => id === message_id && role !== "tool");
  if (!message) return state;
  return {
    ...state,
    messages: upsertChatMessage(state.messages, { ...message, reactions, reactions_version }),
  };
}

/** In a chat's history only the latest event of a proposed change shows it. */
function withoutEarlierItem(
  messages: readonly ChatMessage[],
  { data }: ChatEvent,
  { inlineChatChangeProposalsEnabled = false }: ChatEventOptions,
): readonly ChatMessage[] {
  if (data.type !== "action_item_upsert") return messages;
  const placement = actionItemDisplayPlacement(
    data.data,
    data.display_location,
    inlineChatChangeProposalsEnabled,
  );
  return placement === "chat" ? messages.filter((message) => !showsActionItem(message, data)) : messages;
}

function showsActionItem(
  { content }: ChatMessage,
  { action_item_id: itemId }: ActionItemUpsertEvent,
): boolean {
  return content.some(
    ({ type, ...block }) =>
      type === "attachment" &&
      "attachment" in block &&
      block.attachment.type === "action_item" &&
      block.attachment.action_item_id === itemId,
  );
}

interface EventCircumstances {
  readonly isLiveEvent: boolean;
  readonly isKnown: boolean;
}

function applyProgress(
  state: ChatState,
  { data }: ChatEvent,
  { isLiveEvent, isKnown }: EventCircumstances,
): ChatState {
  switch (data.type) {
    case "resource_query_result":
    case "skill_activated": {
      if (isKnown) return state;
      const found = { event: data, toolUseId: data.tool_use_id };
      return { ...state, resourceEvents: [...state.resourceEvents, found] };
    }
    case "command_execution_result": {
      const results = { ...state.executionResultEventsByToolUseId, [data.tool_use_id]: data };
      return { ...state, executionResultEventsByToolUseId: results };
    }
    case "context_compaction_start":
      return { ...state, isCompacting: isLiveEvent || state.isCompacting };
    case "context_compaction_complete":
      return { ...state, isCompacting: false };
    case "interrupt":
      return applyInterrupt(state, isLiveEvent);
    default:
      return state;
  }
}

function applyInterrupt(state: ChatState, isLiveEvent: boolean): ChatState {
  const stopped = { ...state, isInterrupting: false };
  // What was written since then is for the next run, which this one's end doesn't stop.
  if (!isLiveEvent || (!state.queueHaltedAt && awaitsAssistant(state))) return stopped;
  return { ...stopped, isLoading: false, isCompacting: false, waitingOn: null, pendingMessages: [] };
}
