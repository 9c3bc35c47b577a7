import type { ChatStreamEvent } from "@/api/types";
import type { ChatState } from "@/client/chat/store/chat-state";
import { removeQueuedMessage } from "@/client/chat/store/optimistic-messages";
import { type ChatStreamEffect, chatStreamEventEffect } from "./chat-stream-effect";
import { type ChatStreamFrame, readChatStreamEvent } from "./chat-stream-event";
import { applyChatEvent, type ChatEventOptions } from "./reduce-events";
import { applyMessageCommit } from "./reduce-messages";
import { applyQueuedMessageUpsert } from "./reduce-queue";
import { closeBlock, openBlock, patchBlock, removeEntry, startReply } from "./reduce-replies";
import { applyChatStatus, endTurn, failTurn, withoutFailure } from "./reduce-status";

/** How long a new message stays out of an empty queue: as a rule the assistant takes it up before anyone sees it. */
const QUEUE_REVEAL_DELAY_MS = 400;

interface AppliedEvent {
  readonly state: ChatState;
  /** What the event asks for beyond the chat's state; up to the caller. */
  readonly effect: ChatStreamEffect | null;
}

/** What a chat becomes with the next event of its stream. */
export function applyChatStreamEvent(
  state: ChatState,
  frame: ChatStreamFrame,
  options: ChatEventOptions = {},
): AppliedEvent {
  const event = readChatStreamEvent(frame);
  if (!event) return { state, effect: null };
  return { state: reduceChatStreamEvent(state, event, options), effect: chatStreamEventEffect(event) };
}

export function reduceChatStreamEvent(
  state: ChatState,
  event: ChatStreamEvent,
  options: ChatEventOptions = {},
): ChatState {
  switch (event.event) {
    case "history_message":
    case "message_commit":
      return applyMessageCommit(state, event.data, event.event);
    case "history_event":
      return applyChatEvent(state, event.data, options, { isLiveEvent: false });
    case "event_appended":
      return applyChatEvent(state, event.data, options, { isLiveEvent: true });
    case "history_queued_message":
      return applyQueuedMessageUpsert(state, event.data, 0, { clearQueueHalt: false });
    case "queued_message_upsert":
      return applyQueuedMessageUpsert(state, event.data, Date.now() + QUEUE_REVEAL_DELAY_MS, {
        clearQueueHalt: true,
      });
    case "queued_message_deleted":
      return removeQueuedMessage(state, event.data.id);
    case "chat_queue_state":
      return { ...state, queueHaltedAt: event.data.halted_at ?? null };
    case "history_end":
      return { ...state, historyCursor: event.data.cursor, isLoadingOlderMessages: false };
    case "chat_status":
      return applyChatStatus(state, event.data);
    case "message_start":
      return startReply(state, event.data);
    case "block_open":
      return openBlock(state, event.data);
    case "block_patch":
      return patchBlock(state, event.data);
    case "block_close":
      return closeBlock(state, event.data);
    case "message_aborted":
      return removeEntry(state, event.data.message_id);
    case "turn_end":
      return endTurn(state);
    case "error":
      return failTurn(state, event.data);
    case "queued_messages_end":
      // Once a connection: a failure that still counts is told after it.
      return withoutFailure(state);
    default:
      return state;
  }
}
