/*
 * Carries what happens in a chat's stream over to the rest of the client: titles, cached canvases
 * and chats, app-wide events and the desktop bridge. Each effect takes one branch of a switch,
 * which does the work itself or hands it to a helper. Action items take the longest path, from the
 * event's JSON through the cached canvas into the markdown that the canvas state holds. Nothing is
 * remembered here between calls.
 */
import type { ActionItem, ActionItemUpsertEvent } from "@/api/types";
import { type ChatOfCanvas, setCanvasState, updateChatState } from "@/client/chat/store/canvas-states";
import { setCanvasTitle } from "@/client/chat/store/canvas-title";
import { appEvents } from "@/client/core/api/app-events";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isActionItemShownInCanvas } from "@/client/core/chat/action-item-placement";
import { isInlineChatChangeProposalsEnabled } from "@/client/core/features/features-store";
import { getCachedCanvas, updateCachedCanvas } from "@/client/core/queries/canvases";
import { updateCachedChat } from "@/client/core/queries/chat-cache";
import {
  parseActionItemJson,
  serializeActionItems,
  upsertActionItemInMarkdown,
} from "@/shared/action-items/action-item-markdown";
import { env } from "@/shared/env/page-env";
import type { ChatStreamEffect } from "./chat-stream-effect";
import { leaveChat } from "./leave-chat";

/** Does what an event of a live chat asks for outside the chat. `stopFollowing` ends its stream for good. */
export function runChatStreamEffect(
  { canvasId, chatId }: ChatOfCanvas,
  effect: ChatStreamEffect,
  stopFollowing: () => void,
): void {
  switch (effect.type) {
    case "title_generated":
      // The effect's own `chat_id` decides what is renamed, not the followed chat: null means the
      // canvas itself.
      showTitle(canvasId, effect.chat_id, effect.title);
      break;
    case "chat_deleted":
      // The stream is told to end before the chat is left.
      stopFollowing();
      leaveChat({ canvasId, chatId });
      break;
    case "canvas_write_started": {
      // Chat "c1", message "m1" and block 2 give "c1:m1:2", so two writes within one message get
      // different ids.
      const id = [chatId, effect.messageId, effect.blockIndex].join(":");
      appEvents.emit("canvas-write-started", { id, canvasId, chatId });
      break;
    }
    case "action_item_upsert":
      changeActionItem({ canvasId, chatId }, effect.event, effect.isLiveEvent);
      break;
    case "turn_end":
      if (effect.meetingNotesReady && env.DESKTOP_ENV) {
        appBridge.send("meeting-notes:ready", { canvasId, chatId });
      }
  }
}

function showTitle(canvasId: string, chatId: string | null, title: string): void {
  if (chatId === null) {
    setCanvasTitle(canvasId, title);
    return;
  }
  updateChatState(canvasId, chatId, (chat) => ({ ...chat, title }));
  updateCachedChat(appQueryClient, { chatId, canvasId, updater: (chat) => ({ ...chat, title }) });
}

function changeActionItem(
  { canvasId, chatId }: ChatOfCanvas,
  event: ActionItemUpsertEvent,
  isLiveEvent: boolean,
): void {
  const item = parseActionItemJson(event.data ?? "");
  // Data that can't be parsed changes nothing. A null item gets past this line only when the event
  // has no data, and then it removes the item.
  if (event.data && !item) return;
  const actionItemId = event.action_item_id;

  // The record was read after its history was written.
  if (isLiveEvent) {
    updateCachedCanvas(appQueryClient, canvasId, (canvas) => ({
      ...canvas,
      action_items: withItem(canvas.action_items ?? [], actionItemId, item),
    }));
  }
  // Read after the update above, so that the markdown includes a live change. Without a cached
  // canvas, the event is worked into the markdown that the state already has.
  const canvas = getCachedCanvas(canvasId);
  setCanvasState(canvasId, ({ actionItemsContent }) => ({
    actionItemsContent: canvas
      ? serializeActionItems(canvas.action_items ?? [])
      : upsertActionItemInMarkdown(actionItemsContent, event),
  }));

  // An event that isn't live still refreshes the markdown but is not announced.
  if (isLiveEvent && isActionItemShownInCanvas(event, isInlineChatChangeProposalsEnabled())) {
    const id = `${chatId}:${actionItemId}`;
    appEvents.emit("canvas-action-item-upserted", { id, canvasId, chatId, actionItemId });
  }
}

function withItem(items: readonly ActionItem[], id: string, item: ActionItem | null): ActionItem[] {
  if (!item) return items.filter((other) => other.id !== id);
  const isKnown = items.some((other) => other.id === id);
  // A known item is replaced where it stands and a new one goes to the end: b in [a, b] stays
  // second, c gives [a, b, c].
  return isKnown ? items.map((other) => (other.id === id ? item : other)) : [...items, item];
}
