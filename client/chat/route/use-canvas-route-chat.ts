/*
 * Takes the canvas's id and the chosen chat from the address, asks the query cache for the canvas,
 * its chat list and one chat, and works out from the answers which chat is in view. The effects
 * then act on that: they put known chats into the canvas's store entry, replace an address whose
 * chat can't be shown, and use up the navigation data. A corrected address brings a new drawing,
 * in which the queries and effects go by the new chatId.
 */
import { useQuery } from "@tanstack/react-query";
import { useLocation, useNavigate, useParams, useSearch } from "@tanstack/react-router";
import { useCallback, useEffect } from "react";
import type { Canvas, Chat } from "@/api/types";
import { addChatToCanvasState } from "@/client/chat/store/canvas-states";
import { storeInitialMessage } from "@/client/chat/store/chat-storage";
import { normalizeMessageParts } from "@/client/chat/store/message-parts";
import { isOutOfReach } from "@/client/core/api/api-error";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { isChatArchived } from "@/client/core/queries/chat-lists";
import {
  chatListQueryOptions,
  chatQueryOptions,
  defaultChatQueryOptions,
  openDefaultChat,
} from "@/client/core/queries/chats";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { env } from "@/shared/env/page-env";
import type { CanvasRouteSearch } from "./canvas-route-search";
import { useCanvasRecord } from "./use-canvas-record";

export interface CanvasRouteChat {
  readonly canvas: Canvas | undefined;
  /** The chat in view. A thread of comments never is. */
  readonly chat: Chat | null;
  /** The canvas's open chats. */
  readonly chats: readonly Chat[];
  /** What the view that opened the canvas asks of its page. Gone with the next drawing. */
  readonly navigationData: MemoNavigationOptions;
}

/**
 * One shared object, because the last effect tells by identity that nothing was asked. A fresh {}
 * in each drawing would pass for a request and run that effect again.
 */
const NOTHING_ASKED: MemoNavigationOptions = {};

/** The canvas and chats of a canvas's page, whose address is kept to a chat that can be shown. */
export function useCanvasRouteChat(routeId: "/m/$canvasId" | "/a/$workflowId"): CanvasRouteChat {
  const canvasId = useParams({
    from: routeId,
    select: (params) => ("canvasId" in params ? params.canvasId : params.workflowId),
  });
  const { chatId: selectedId } = useSearch({ from: routeId });
  const navigationData =
    useLocation({ select: ({ state }) => state.memoNavigationData?.[canvasId] }) ?? NOTHING_ASKED;
  const correct = useCorrectAddress();

  const { data: canvas } = useCanvasRecord(canvasId);
  // Whom only a link lets in has no chats here, and would ask for them in vain.
  const hasChats = canvas?.type !== "shared";
  const { data: list } = useQuery({ ...chatListQueryOptions(canvasId, false), enabled: hasChats });
  const selectedQuery = useQuery({
    ...chatQueryOptions(selectedId ?? ""),
    enabled: selectedId !== undefined,
    staleTime: JUST_LOADED_MS,
  });
  const defaultQuery = useQuery({
    ...defaultChatQueryOptions(canvasId),
    enabled: hasChats && selectedId === undefined,
    staleTime: JUST_LOADED_MS,
    select: openDefaultChat,
  });
  usePageTitle(canvas && (canvas.title || "Untitled canvas"));

  const isHere = (chat: Chat | null | undefined) => chat?.canvas_id === canvasId;
  const fetched = selectedId === undefined ? undefined : selectedQuery.data?.data;
  // With c2 in the address, an answer for c1 or for another canvas gives null here while fetched
  // stays set. The first effect takes that pair as a chat that is elsewhere.
  const selected = fetched && isHere(fetched) && fetched.id === selectedId ? fetched : null;
  // A disabled query still hands out what is cached, so the default is left out here while the
  // address names a chat.
  const defaultAnswer = selectedId === undefined ? defaultQuery.data : undefined;
  const defaultChat = defaultAnswer && isHere(defaultAnswer) ? defaultAnswer : null;
  const chats = list?.data.filter(isHere) ?? [];
  // Leaves out the chat in the address, so that one out of reach isn't chosen again: with c1
  // selected, c2 archived and c3 open, this is c3.
  const firstChatId = chats.find((chat) => !isChatArchived(chat) && chat.id !== selectedId)?.id;
  const shown = selected ?? defaultChat;
  const chat = shown?.purpose === "comment_thread" ? null : shown;

  useEffect(() => {
    if (!canvas) return;
    // On a canvas's route the thread's id moves to commentThreadId; on an automation's, chatId is
    // just dropped. Returning here keeps the selected thread out of the store.
    if (selected?.purpose === "comment_thread") {
      const isCanvasRoute = routeId === "/m/$canvasId";
      correct({ chatId: undefined, ...(isCanvasRoute && { commentThreadId: selected.id }) });
      return;
    }
    const known = selected ?? defaultChat;
    if (known) addChatToCanvasState(canvasId, known);
    const isElsewhere = Boolean(fetched) && !selected;
    if (isElsewhere || (selected && isChatArchived(selected))) correct({ chatId: undefined });
  }, [canvas, canvasId, selected, defaultChat, fetched, routeId, correct]);

  // Without isSuccess, a default chat that is still loading would count as none, and the address
  // would jump to the first open chat.
  const hasNoDefault = selectedId === undefined && defaultQuery.isSuccess && !defaultChat;
  useEffect(() => {
    if (hasNoDefault && firstChatId) correct({ chatId: firstChatId });
  }, [hasNoDefault, firstChatId, correct]);

  const isGone = isOutOfReach(selectedQuery.error);
  useEffect(() => {
    // Without another open chat this takes chatId out of the address, and the default query gets
    // its turn.
    if (isGone) correct({ chatId: firstChatId });
  }, [isGone, firstChatId, correct]);

  const shownId = chat?.id;
  useEffect(() => {
    // Waits for a chat under whose id the message can be stored, or for the answer that there is
    // no default; clearing the state sooner would lose the message.
    if (navigationData === NOTHING_ASKED || !(shownId || hasNoDefault)) return;
    const { initialChatMessage, autoStartRecording } = navigationData;
    if (shownId && initialChatMessage && autoStartRecording && env.DESKTOP_ENV) {
      storeInitialMessage(shownId, normalizeMessageParts(initialChatMessage));
    }
    // Going back to this page, or loading it again, must not ask for it once more.
    correct({}, { keepState: false });
  }, [navigationData, shownId, hasNoDefault, correct]);

  return { canvas, chat, chats, navigationData };
}

type SearchChanges = { readonly [Name in keyof CanvasRouteSearch]: string | undefined };

/** Puts another search in place of the address in view, which the history then doesn't have. */
function useCorrectAddress() {
  const navigate = useNavigate();
  // The effects depend on this function, so it must stay the same between drawings, or they would
  // run after each one.
  return useCallback(
    (changes: SearchChanges, { keepState = true } = {}) => {
      void navigate({
        to: ".",
        search: (search: CanvasRouteSearch) => ({ ...search, ...changes }),
        hash: true,
        state: keepState ? true : {},
        replace: true,
      });
    },
    [navigate],
  );
}
