import { type ChatOfCanvas, getChatState } from "@/client/chat/store/canvas-states";
import { isOutOfReach } from "@/client/core/api/api-error";
import { openEventStream } from "@/client/core/api/event-stream";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { applyChatStreamFrames } from "./apply-chat-stream-frames";
import { resumeCursor } from "./chat-history";
import type { ChatStreamFrame } from "./chat-stream-event";
import { leaveIfGone } from "./leave-chat";

/** How often a connection that is to be renewed is looked at, and how long it must have been quiet. */
const QUIET_MS = 5_000;

/** A connection that held so long was sound: its end is no reason to wait before the next. */
const SOUND_MS = 5_000;

export interface StreamEnd {
  /** The service asked for a new connection; nothing was lost. */
  readonly isExpected: boolean;
  readonly wasSound: boolean;
}

interface ConnectionEvents {
  readonly onOpen: () => void;
  /** Not called after the function that closes the connection. */
  readonly onEnd: (end: StreamEnd) => void;
}

/** One connection to a chat's live events, which it folds into the store. Gives the function that closes it. */
export function openChatStream(chat: ChatOfCanvas, { onOpen, onEnd }: ConnectionEvents): () => void {
  const state = getChatState(chat.canvasId, chat.chatId);
  const after = state && resumeCursor(state);
  const openedAt = Date.now();
  let lastEventAt = openedAt;
  let hasHistory = Boolean(after);
  let mustRenew = false;
  let isOver = false;
  let waiting: ChatStreamFrame[] = [];
  let scheduled: number | undefined;

  const flush = () => {
    if (scheduled !== undefined) cancelAnimationFrame(scheduled);
    scheduled = undefined;
    const frames = waiting;
    waiting = [];
    if (frames.length > 0) applyChatStreamFrames(chat, frames, close);
  };

  const receive = (frame: ChatStreamFrame) => {
    if (isOver) return;
    lastEventAt = Date.now();
    if (frame.event === "soft_reset") {
      mustRenew = true;
      return;
    }
    waiting.push(frame);
    // History comes as a whole, and what follows at most once a frame of the display. The service begins with it
    // again when it no longer has what it was asked to go on from.
    if (frame.event === "history_message" || frame.event === "history_event") hasHistory = false;
    if (frame.event === "history_end") hasHistory = true;
    if (!hasHistory) return;
    if (frame.event === "turn_end") flush();
    else scheduled ??= requestAnimationFrame(flush);
  };

  const finish = () => {
    isOver = true;
    clearInterval(watchdog);
    if (scheduled !== undefined) cancelAnimationFrame(scheduled);
  };

  const end = (isExpected: boolean) => {
    if (isOver) return;
    finish();
    flush();
    onEnd({ isExpected, wasSound: lastEventAt > openedAt && Date.now() - openedAt >= SOUND_MS });
  };

  const abort = () => stream.then((controller) => controller?.abort());

  const close = () => {
    finish();
    void abort();
  };

  const watchdog = setInterval(() => {
    const isQuiet = Date.now() - lastEventAt >= QUIET_MS;
    const isWriting = Boolean(getChatState(chat.canvasId, chat.chatId)?.pendingMessages.length);
    if (!mustRenew || !isQuiet || isWriting) return;
    end(true);
    void abort();
  }, QUIET_MS);

  const stream = openEventStream({
    endpoint: "chatUnifiedStream",
    params: {
      pathParams: { chat_id: chat.chatId },
      queryParams: { with_failure: true, ...(after && { after }) },
    },
    onOpen: () => {
      if (!isOver) onOpen();
    },
    onMessage: receive,
    onClose: () => end(false),
    onError: (error) => {
      if (isOver) return;
      if (isOutOfReach(error.cause)) void leaveIfGone(chat);
      end(false);
    },
  }).catch((error) => {
    reportException(error);
    end(false);
    return null;
  });

  return close;
}
