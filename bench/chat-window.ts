/*
 * Loads one chat, seeds the shared store with it and starts following it; from then on a store
 * subscription drives the work. Each change regroups the transcript, asks for an older page while
 * a cursor remains, and writes the count of messages to the title, where a driving page can read
 * it.
 */
import { getDefaultStore } from "jotai";
import type { Chat } from "@/api/types";
import { groupTranscriptUnits } from "@/client/chat/activity/transcript-units";
import {
  canvasStatesAtom,
  getChatState,
  seedCanvasState,
  updateChatState,
} from "@/client/chat/store/canvas-states";
import { applyChatStreamEvent } from "@/client/chat/stream/apply-chat-stream-event";
import { readOlderPage } from "@/client/chat/stream/chat-frames";
import { followChat } from "@/client/chat/stream/follow-chat";
import { chatTranscriptItems } from "@/client/chat/transcript/build-transcript";

// A window that follows a chat from its first message on and prepares its rows at every change, without drawing them.
const chatId = new URLSearchParams(location.search).get("chat") ?? "";
const { data: chat } = (await (await fetch(`/api/chats/${chatId}`)).json()) as { data: Chat };
const canvasId = chat.canvas_id ?? "";
const state = () => getChatState(canvasId, chatId);

seedCanvasState({ id: canvasId }, chat);
followChat({ canvasId, chatId });
// Subscribing does not run the listener at once: it first runs at a store change after the seed.
getDefaultStore().sub(canvasStatesAtom, () => {
  const current = state();
  if (current) groupTranscriptUnits(chatTranscriptItems(current));
  if (current?.historyCursor && !current.isLoadingOlderMessages) loadOlder(current.historyCursor);
  document.title = `${current?.messages.length ?? 0} messages${current?.isLoading ? ", working" : ""}`;
});

function loadOlder(cursor: string): void {
  // Set before the request goes out, so that store changes in the meantime do not ask for the same
  // cursor again.
  updateChatState(canvasId, chatId, (before) => ({ ...before, isLoadingOlderMessages: true }));
  readOlderPage(
    { chatId, cursor, size: 100 },
    {
      onPage: (page) =>
        updateChatState(canvasId, chatId, (before) =>
          page.reduce((next, frame) => applyChatStreamEvent(next, frame).state, before),
        ),
      onFail: (error) => {
        throw error;
      },
    },
  );
}
