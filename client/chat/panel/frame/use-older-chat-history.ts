import { getChatState, updateChatState, useChatState } from "@/client/chat/store/canvas-states";
import type { ChatState } from "@/client/chat/store/chat-state";
import { applyChatStreamEvent } from "@/client/chat/stream/apply-chat-stream-event";
import type { ChatStreamFrame } from "@/client/chat/stream/chat-stream-event";
import { openEventStream } from "@/client/core/api/event-stream";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { isInlineChatChangeProposalsEnabled } from "@/client/core/features/features-store";

/** Reads a chat's history further back, page by page. */
export function useOlderChatHistory(canvasId: string, chatId: string) {
  const cursor = useChatState(canvasId, chatId, ({ historyCursor }) => historyCursor);
  const isLoading = useChatState(canvasId, chatId, ({ isLoadingOlderMessages }) => isLoadingOlderMessages);
  return {
    canLoadOlder: Boolean(cursor),
    isLoading: isLoading === true,
    /** Ends when the page is on its way; the chat's state tells when it has come. */
    loadOlder: () => loadOlderMessages(canvasId, chatId),
  };
}

async function loadOlderMessages(canvasId: string, chatId: string): Promise<void> {
  const chat = getChatState(canvasId, chatId);
  if (!chat?.historyCursor || chat.isLoadingOlderMessages) return;

  const update = (change: (state: ChatState) => ChatState) => updateChatState(canvasId, chatId, change);
  /** A page that never came whole may be asked for again. */
  const stop = () =>
    update((state) => (state.isLoadingOlderMessages ? { ...state, isLoadingOlderMessages: false } : state));

  update((state) => ({ ...state, isLoadingOlderMessages: true }));
  const page: ChatStreamFrame[] = [];
  try {
    await openEventStream({
      endpoint: "chatUnifiedStream",
      params: { pathParams: { chat_id: chatId }, queryParams: { before_cursor: chat.historyCursor } },
      onMessage: (frame) => {
        page.push(frame);
        // The whole page in one change: a long chat is costly to draw.
        if (frame.event === "history_end") update((state) => withPage(state, page.splice(0)));
      },
      onError: stop,
      onClose: stop,
    });
  } catch (error) {
    reportException(error);
    stop();
  }
}

function withPage(state: ChatState, page: readonly ChatStreamFrame[]): ChatState {
  const options = { inlineChatChangeProposalsEnabled: isInlineChatChangeProposalsEnabled() };
  return page.reduce((chat, frame) => applyChatStreamEvent(chat, frame, options).state, state);
}
