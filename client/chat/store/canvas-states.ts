import { getDefaultStore, useAtomValue } from "jotai";
import { selectAtom } from "jotai/utils";
import { useSyncExternalStore } from "react";
import type { Canvas, Chat, ChatMode } from "@/api/types";
import type { MessagePart } from "@/client/core/chat/message-part";
import { perSession } from "@/client/core/session/per-session";
import { serializeActionItems } from "@/shared/action-items/action-item-markdown";
import type { CanvasChatState, ChatState } from "./chat-state";
import { createChatState } from "./create-chat-state";

export type CanvasStates = Readonly<Record<string, CanvasChatState>>;

/** The chats of every canvas that this window has opened, by canvas id. They live as long as its session. */
export const canvasStatesAtom = perSession<CanvasStates>({});

const NO_CANVAS: CanvasChatState = {
  id: null,
  title: "",
  canvasContent: "",
  actionItemsContent: "",
  chats: {},
};

const store = getDefaultStore();

type CanvasUpdate =
  Partial<CanvasChatState> | ((canvas: CanvasChatState) => Partial<CanvasChatState> | undefined);

export type SetCanvasState = (update: CanvasUpdate) => void;

export function getCanvasState(canvasId: string): CanvasChatState | undefined {
  return store.get(canvasStatesAtom)[canvasId];
}

export function getChatState(canvasId: string, chatId: string): ChatState | undefined {
  return getCanvasState(canvasId)?.chats[chatId];
}

/** Lays fields over a canvas's entry. A function that gives nothing changes nothing. */
export function setCanvasState(canvasId: string, update: CanvasUpdate): void {
  const canvas = getCanvasState(canvasId) ?? NO_CANVAS;
  const changes = typeof update === "function" ? update(canvas) : update;
  if (!changes) return;
  store.set(canvasStatesAtom, (states) => ({ ...states, [canvasId]: { ...canvas, ...changes } }));
}

/** Changes a chat that the window knows. Giving the same state back wakes no view. */
export function updateChatState(
  canvasId: string,
  chatId: string,
  update: (chat: ChatState) => ChatState,
): void {
  const chat = getChatState(canvasId, chatId);
  const next = chat && update(chat);
  if (next === undefined || next === chat) return;
  setCanvasState(canvasId, ({ chats }) => ({ chats: { ...chats, [chatId]: next } }));
}

/** Begins a canvas's entry; one that is there stays as it is. */
export function seedCanvasState(
  canvas: Canvas,
  chat?: Chat | null,
  initialMessages?: readonly MessagePart[],
): void {
  if (getCanvasState(canvas.id)) return;
  setCanvasState(canvas.id, {
    id: canvas.id,
    title: canvas.title ?? "",
    canvasContent: canvas.content ?? "",
    actionItemsContent: serializeActionItems(canvas.action_items ?? []),
    chats: chat?.canvas_id === canvas.id ? { [chat.id]: createChatState(chat, initialMessages) } : {},
  });
}

export function addChatToCanvasState(canvasId: string, chat: Chat): void {
  const canvas = getCanvasState(canvasId);
  if (!canvas || chat.canvas_id !== canvasId || canvas.chats[chat.id]) return;
  setCanvasState(canvasId, { chats: { ...canvas.chats, [chat.id]: createChatState(chat) } });
}

/** Takes over what another view or window chose for the chat. */
export function syncChatSettings(canvasId: string, chat: Chat): void {
  if (chat.canvas_id !== canvasId) return;
  const { mode = "read_write", model = null, is_shared: isShared } = chat;
  updateChatState(canvasId, chat.id, (state) =>
    state.mode === mode && state.model === model && state.isShared === isShared
      ? state
      : { ...state, mode, model, isShared },
  );
}

/** The window's state of a canvas and its chats, and the function that changes it. */
export function useCanvasState(canvasId: string): [CanvasChatState, SetCanvasState] {
  const canvas = useSyncExternalStore(follow, () => getCanvasState(canvasId) ?? NO_CANVAS);
  return [canvas, (update) => setCanvasState(canvasId, update)];
}

/**
 * A part of a canvas's state: the view is drawn again when that changes. `select` gives a value as it stands in the
 * state, not one made anew.
 */
export function useCanvasPart<Part>(canvasId: string, select: (canvas: CanvasChatState) => Part): Part {
  return useSyncExternalStore(follow, () => select(getCanvasState(canvasId) ?? NO_CANVAS));
}

/**
 * A chat, or what a view needs of it: while a reply grows, only views whose part changes are drawn again. `select`
 * gives a value as it stands in the state, not one made anew.
 */
export function useChatState(canvasId: string, chatId: string): ChatState | undefined;
export function useChatState<Part>(
  canvasId: string,
  chatId: string,
  select: (chat: ChatState) => Part,
): Part | undefined;
export function useChatState(canvasId: string, chatId: string, select = wholeChat): unknown {
  return useSyncExternalStore(follow, () => {
    const chat = getChatState(canvasId, chatId);
    return chat && select(chat);
  });
}

export function useAddChatToCanvas(): typeof addChatToCanvasState {
  return addChatToCanvasState;
}

export function useSetChatMode(canvasId: string) {
  return (chatId: string, { mode }: { readonly mode: ChatMode }) =>
    updateChatState(canvasId, chatId, (chat) => ({ ...chat, mode }));
}

export interface ChatOfCanvas {
  readonly canvasId: string;
  readonly chatId: string;
}

/** Every chat that the window knows. */
export function useAllCanvasChatIds(): readonly ChatOfCanvas[] {
  return useAtomValue(chatIdsAtom);
}

/** The chats in which the assistant works. */
export function getLoadingChats(): readonly ChatOfCanvas[] {
  return store.get(loadingChatIdsAtom);
}

/** Gives the function that ends the subscription. */
export function onLoadingChatsChange(listener: () => void): () => void {
  return store.sub(loadingChatIdsAtom, listener);
}

/** The canvases on which the assistant works. */
export function useCanvasesWithLoadingChat(): ReadonlySet<string> {
  return useAtomValue(loadingCanvasesAtom);
}

const chatIdsAtom = selectAtom(canvasStatesAtom, (states) => chatsOf(states, () => true), havePairsOf);

const loadingChatIdsAtom = selectAtom(
  canvasStatesAtom,
  (states) => chatsOf(states, ({ isLoading }) => isLoading),
  havePairsOf,
);

const loadingCanvasesAtom = selectAtom(
  canvasStatesAtom,
  (states): ReadonlySet<string> =>
    new Set(
      Object.entries(states)
        .filter(([, { chats }]) => Object.values(chats).some(({ isLoading }) => isLoading))
        .map(([canvasId]) => canvasId),
    ),
  (before, now) => before.size === now.size && [...now].every((canvasId) => before.has(canvasId)),
);

function chatsOf(states: CanvasStates, isWanted: (chat: ChatState) => boolean): readonly ChatOfCanvas[] {
  return Object.entries(states).flatMap(([canvasId, { chats }]) =>
    Object.entries(chats).flatMap(([chatId, chat]) => (isWanted(chat) ? [{ canvasId, chatId }] : [])),
  );
}

function havePairsOf(before: readonly ChatOfCanvas[], now: readonly ChatOfCanvas[]): boolean {
  if (before.length !== now.length) return false;
  const known = new Set(before.map(pairKey));
  return now.every((pair) => known.has(pairKey(pair)));
}

function pairKey({ canvasId, chatId }: ChatOfCanvas): string {
  return `${canvasId}:${chatId}`;
}

function follow(listener: () => void): () => void {
  return store.sub(canvasStatesAtom, listener);
}

function wholeChat(chat: ChatState): unknown {
  return chat;
}
