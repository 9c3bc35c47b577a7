import { addChatToCanvasState } from "@/client/chat/store/canvas-states";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { upsertCachedChat } from "@/client/core/queries/chat-cache";

/** Begins a chat in which the assistant can write notes, for people who have none on the canvas. Gives its id. */
export async function createNotesChat(canvasId: string): Promise<string> {
  const { data, error } = await apiClient.POST("/chats", {
    body: { canvas_id: canvasId, mode: "read_write" },
  });
  if (error) throw error;
  const chat = data.data;
  upsertCachedChat(appQueryClient, { chat, canvasId });
  addChatToCanvasState(canvasId, chat);
  return chat.id;
}
