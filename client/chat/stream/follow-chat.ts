import { type ChatOfCanvas, updateChatState } from "@/client/chat/store/canvas-states";
import { openChatStream, type StreamEnd } from "./open-chat-stream";

const FIRST_RETRY_MS = 1_000;
const LONGEST_RETRY_MS = 30_000;

/** A first failure may be a service that is just starting. */
const FAILURES_TO_TELL = 2;

interface Following extends Connection {
  users: number;
}

interface Connection {
  /** Ends a wait for the next try. */
  readonly wake: () => void;
  readonly stop: () => void;
}

const followed = new Map<string, Following>();

/** Keeps a chat live for as long as somebody follows it. Several share one connection; each ends with its function. */
export function followChat(chat: ChatOfCanvas): () => void {
  const key = keyOf(chat);
  const following = followed.get(key) ?? { users: 0, ...keepConnected(chat) };
  followed.set(key, following);
  following.users += 1;

  let isFollowing = true;
  return () => {
    if (!isFollowing) return;
    isFollowing = false;
    following.users -= 1;
    if (following.users > 0) return;
    followed.delete(key);
    following.stop();
  };
}

/** Tries at once to reach a chat that is followed. */
export function reconnectChat(chat: ChatOfCanvas): void {
  updateChatState(chat.canvasId, chat.chatId, (state) => ({ ...state, isUnreachable: false }));
  followed.get(keyOf(chat))?.wake();
}

function keyOf({ canvasId, chatId }: ChatOfCanvas): string {
  return `${canvasId}:${chatId}`;
}

function keepConnected(chat: ChatOfCanvas): Connection {
  let attempts = 0;
  let hasOpened = false;
  let retry: ReturnType<typeof setTimeout> | undefined;
  let closeStream: () => void;

  const setReconnecting = (isReconnecting: boolean) =>
    updateChatState(chat.canvasId, chat.chatId, (state) =>
      (state.isReconnecting ?? false) === isReconnecting ? state : { ...state, isReconnecting },
    );

  const setUnreachable = (isUnreachable: boolean) =>
    updateChatState(chat.canvasId, chat.chatId, (state) =>
      (state.isUnreachable ?? false) === isUnreachable ? state : { ...state, isUnreachable },
    );

  const connect = () => {
    retry = undefined;
    closeStream = openChatStream(chat, { onOpen, onEnd });
  };

  const onOpen = () => {
    hasOpened = true;
    setReconnecting(false);
    setUnreachable(false);
  };

  const onEnd = ({ isExpected, wasSound }: StreamEnd) => {
    if (hasOpened && !isExpected) setReconnecting(true);
    attempts = wasSound ? 0 : attempts + 1;
    if (!hasOpened && attempts >= FAILURES_TO_TELL) setUnreachable(true);
    const delay = wasSound ? 0 : Math.min(FIRST_RETRY_MS * 2 ** (attempts - 1), LONGEST_RETRY_MS);
    retry = setTimeout(connect, delay);
  };

  /** The network is back, or somebody looks again: no more waiting. */
  const wake = () => {
    if (retry === undefined || document.visibilityState === "hidden") return;
    clearTimeout(retry);
    connect();
  };

  connect();
  window.addEventListener("online", wake);
  document.addEventListener("visibilitychange", wake);
  const stop = () => {
    window.removeEventListener("online", wake);
    document.removeEventListener("visibilitychange", wake);
    clearTimeout(retry);
    closeStream();
    setReconnecting(false);
  };
  return { wake, stop };
}
