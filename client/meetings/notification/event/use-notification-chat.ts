/*
 * Gets the read_only chat of a canvas through one cached query, which looks for an existing chat
 * before it posts a new one. The result is then copied into the chat store, where the chat's
 * components can find it, and a final failure is reported.
 */
import { type QueryClient, useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { Canvas, Chat } from "@/api/types";
import { addChatToCanvasState, seedCanvasState } from "@/client/chat/store/canvas-states";
import { apiClient } from "@/client/core/api/api-client";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { upsertCachedChat } from "@/client/core/queries/chat-cache";
import { chatListQueryOptions, chatQueryOptions } from "@/client/core/queries/chats";

/**
 * Counted after the first attempt, so there are up to four in all.
 */
const RETRIES = 3;

/** The chat in which the assistant answers about a meeting and changes nothing. Made where the canvas has none. */
export function useNotificationChat(canvas: Canvas): Chat | undefined {
  const queryClient = useQueryClient();
  const { data: chat, error } = useQuery({
    queryKey: ["notification-chat", canvas.id],
    // A try whose answer was lost has made the chat: the next one finds it.
    queryFn: () => findOrCreateChat(queryClient, canvas.id),
    retry: RETRIES,
    staleTime: Number.POSITIVE_INFINITY,
  });
  useEffect(() => {
    if (error) reportException(new Error("Error creating notification chat", { cause: error }));
  }, [error]);
  // Runs again when the canvas object changes, not just when the chat arrives.
  useEffect(() => {
    if (!chat) return;
    seedCanvasState(canvas, chat);
    addChatToCanvasState(canvas.id, chat);
  }, [canvas, chat]);
  return chat;
}

async function findOrCreateChat(queryClient: QueryClient, canvasId: string): Promise<Chat> {
  // A cached list could lack a chat made by an earlier attempt, and a second one would be created,
  // so the list is always fetched anew.
  const list = await queryClient.fetchQuery({ ...chatListQueryOptions(canvasId), staleTime: 0 });
  const found = list.data.find(({ mode }) => mode === "read_only");
  if (found) return (await queryClient.fetchQuery(chatQueryOptions(found.id))).data;
  const { data, error } = await apiClient.POST("/chats", {
    body: { canvas_id: canvasId, mode: "read_only" },
  });
  // The client returns errors instead of throwing them; without this the query would neither retry
  // nor report.
  if (error) throw error;
  upsertCachedChat(queryClient, { chat: data.data, canvasId });
  return data.data;
}
