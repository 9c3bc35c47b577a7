/*
 * Follows one chat over a connection of its own and hands each change to a callback, keeping the
 * state in local variables. Frames of a history are held back until history_end and folded from a
 * fresh state, while later ones wait for the next animation frame. After a lost connection it goes
 * on from the newest entry it knows, waiting longer each time. Older pages come over a second
 * connection, which may open only while the first is live.
 */
import type { ChatState } from "@/client/chat/store/chat-state";
import { createChatState } from "@/client/chat/store/create-chat-state";
import { SSEConnectionError } from "@/client/core/api/event-stream";
import { applyChatStreamEvent } from "./apply-chat-stream-event";
import { HISTORY_EVENTS, openChatFrames, readOlderPage } from "./chat-frames";
import { resumeCursor } from "./chat-history";
import type { ChatStreamFrame } from "./chat-stream-event";

/** Entries of a page of history. */
const PAGE_SIZE = 50;
/**
 * Failures in a row, since goLive sets the count back. The waits are 1, 2, 4, 8 and 16 seconds;
 * the sixth failure gives up.
 */
const MAX_ATTEMPTS = 5;
const FIRST_RETRY_MS = 1_000;

const UNAVAILABLE = "This Chat is unavailable.";
const CLOSED = "The Chat connection closed.";

export interface ChatReading {
  readonly state: ChatState;
  /** Why the chat is no longer read. */
  readonly error: Error | null;
  readonly isConnecting: boolean;
  readonly isLoadingOlder: boolean;
  readonly olderError: Error | null;
}

export interface ChatReader {
  loadOlder(): void;
  stop(): void;
}

export function startOfReading(chatId: string): ChatReading {
  return {
    state: freshState(chatId),
    error: null,
    isConnecting: true,
    isLoadingOlder: false,
    olderError: null,
  };
}

/**
 * Reads a chat that is only looked at: a thread of comments, the work of a subagent. It keeps a state of its own, has
 * no effect on anything else and gives up after a few failures.
 */
export function readChat(chatId: string, onChange: (reading: ChatReading) => void): ChatReader {
  let reading = startOfReading(chatId);
  let isStopped = false;
  let isLive = false;
  let attempts = 0;
  let retry: ReturnType<typeof setTimeout> | undefined;
  let scheduled: number | undefined;
  let waiting: ChatStreamFrame[] = [];
  let closeStream = () => {};
  let closeOlder = () => {};

  const change = (changes: Partial<ChatReading>) => {
    reading = { ...reading, ...changes };
    if (!isStopped) onChange(reading);
  };

  const flush = () => {
    if (scheduled !== undefined) cancelAnimationFrame(scheduled);
    scheduled = undefined;
    const frames = waiting;
    waiting = [];
    if (frames.length > 0) change({ state: fold(reading.state, frames) });
  };

  // Called only once the history or the end of the queued messages is there. A connection that
  // opens and breaks before that still counts as a failure, so the waits keep growing.
  const goLive = () => {
    isLive = true;
    attempts = 0;
  };

  const connect = () => {
    // A set timer also tells end that a retry is already planned. Left uncleared here, it would
    // make the next loss go unnoticed.
    retry = undefined;
    isLive = false;
    stopOlder();
    const after = resumeCursor(reading.state);
    // An array means that history is being collected; null means that frames go straight to the
    // waiting ones.
    let history: ChatStreamFrame[] | null = after ? null : [];
    change({
      isConnecting: true,
      error: null,
      olderError: null,
      state: after ? { ...reading.state, pendingMessages: [] } : reading.state,
    });

    closeStream = openChatFrames(chatId, after ? { after } : { limit: PAGE_SIZE }, {
      onFrame(frame) {
        if (frame.event === "soft_reset") return end();
        if (frame.event === "error" || frame.event === "chat_deleted") return giveUp(new Error(UNAVAILABLE));
        // The service begins with the history when it no longer has what it was asked to go on from.
        if (!history && HISTORY_EVENTS.has(frame.event)) history = [];
        if (history) {
          history.push(frame);
          if (frame.event !== "history_end") return;
          // The fresh state lets a history that is read again replace the old one instead of
          // doubling it. Frames still waiting belong to the replaced state, so they are dropped
          // below.
          const state = fold(freshState(chatId), history);
          history = null;
          waiting = [];
          goLive();
          change({ state, isConnecting: false });
          return;
        }
        // A resumed connection may bring no history_end, so this frame shows that it has caught
        // up. It is still queued below like the others.
        if (frame.event === "queued_messages_end") {
          goLive();
          change({ isConnecting: false });
        }
        waiting.push(frame);
        scheduled ??= requestAnimationFrame(flush);
      },
      onEnd: end,
    });
  };

  const end = (error?: Error) => {
    if (isStopped || retry !== undefined) return;
    closeStream();
    isLive = false;
    stopOlder();
    // Must come before the next connect: resumeCursor reads the folded state, and frames still
    // waiting would otherwise be missing from it.
    flush();
    // An SSEConnectionError ends the reading at once, however few attempts were made.
    if (error instanceof SSEConnectionError || attempts >= MAX_ATTEMPTS) {
      giveUp(error ?? new Error(CLOSED));
      return;
    }
    change({ isConnecting: true });
    retry = setTimeout(connect, FIRST_RETRY_MS * 2 ** attempts);
    attempts += 1;
  };

  // Sets no timer, so nothing connects again. What was read so far stays in the reading beside the
  // error.
  const giveUp = (error: Error) => {
    isLive = false;
    closeStream();
    stopOlder();
    change({ error, isConnecting: false });
  };

  const stopOlder = () => {
    closeOlder();
    if (reading.isLoadingOlder) change({ isLoadingOlder: false });
  };

  const loadOlder = () => {
    const cursor = reading.state.historyCursor;
    // The cursor is undefined before the history has loaded and null when there is nothing older;
    // both end here.
    if (isStopped || !isLive || reading.isLoadingOlder || !cursor) return;
    change({ isLoadingOlder: true, olderError: null });
    const finish = (changes: Partial<ChatReading>) => {
      // Closing first silences the page's stream, so its end can't be reported as a failure after
      // the page has arrived.
      closeOlder();
      change({ ...changes, isLoadingOlder: false });
    };
    closeOlder = readOlderPage(
      { chatId, cursor, size: PAGE_SIZE },
      {
        // The state is taken when the page arrives, not when it was asked for, so live frames
        // folded in the meantime are kept.
        onPage: (page) => finish({ state: withOlderPage(reading.state, page) }),
        onFail: (olderError) => finish({ olderError }),
      },
    );
  };

  connect();
  return {
    loadOlder,
    stop() {
      isStopped = true;
      clearTimeout(retry);
      if (scheduled !== undefined) cancelAnimationFrame(scheduled);
      closeStream();
      closeOlder();
    },
  };
}

function fold(start: ChatState, frames: readonly ChatStreamFrame[]): ChatState {
  return frames.reduce((state, frame) => applyChatStreamEvent(state, frame).state, start);
}

/** An older page adds to what happened and says nothing of what happens now. */
function withOlderPage(state: ChatState, page: readonly ChatStreamFrame[]): ChatState {
  // The page runs through the same reducers as live frames, but only these fields are taken over;
  // replies in progress and the status stay as they are. The new cursor is where the next call of
  // loadOlder goes on.
  const { messages, events, resourceEvents, executionResultEventsByToolUseId, historyCursor } = fold(
    state,
    page,
  );
  return {
    ...state,
    messages,
    events,
    resourceEvents,
    executionResultEventsByToolUseId,
    historyCursor,
  };
}

function freshState(chatId: string): ChatState {
  return {
    ...createChatState({ id: chatId, is_shared: false }),
    failedMessage: undefined,
    unsentMessages: [],
  };
}
