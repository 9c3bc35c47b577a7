import type { LlmModelOption } from "@/api/types";
import { getChatState, updateChatState } from "@/client/chat/store/canvas-states";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { updateCachedChat } from "@/client/core/queries/chat-cache";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { ChatDraft } from "./chat-draft";

type ChatPlace = Pick<ChatDraft, "canvasId" | "chatId">;

interface ModelChange {
  /** What the service holds, to which a refused choice returns. */
  confirmed: string | null;
  wanted: string | null;
}

/** By chat, while the service is being told. */
const changes = new Map<string, ModelChange>();

/** Chooses a chat's model. It shows at once; nothing stands for no preference. */
export async function changeChatModel(
  place: ChatPlace,
  option: Pick<LlmModelOption, "value"> | null,
): Promise<void> {
  const state = getChatState(place.canvasId, place.chatId);
  const wanted = option?.value ?? null;
  const confirmed = state?.model ?? null;
  if (!state || wanted === confirmed) return;
  showModel(place, wanted);

  const running = changes.get(place.chatId);
  if (running) {
    running.wanted = wanted;
    return;
  }
  const change: ModelChange = { confirmed, wanted };
  changes.set(place.chatId, change);
  await tellService(place, change);
  changes.delete(place.chatId);
}

/** One request after the other, so that the last choice is the one that stays. */
async function tellService(place: ChatPlace, change: ModelChange): Promise<void> {
  while (change.wanted !== change.confirmed) {
    const model = change.wanted;
    try {
      const { data, error } = await apiClient.PATCH("/chats/{chat_id}", {
        params: { path: { chat_id: place.chatId } },
        body: { model },
      });
      if (error) throw error;
      // The service may choose another one than it was asked for.
      change.confirmed = data.data.model === undefined ? model : data.data.model;
    } catch (error) {
      showErrorToast(error);
    }
    if (change.wanted !== model) continue;
    showModel(place, change.confirmed);
    return;
  }
}

function showModel({ canvasId, chatId }: ChatPlace, model: string | null): void {
  updateChatState(canvasId, chatId, (chat) => ({ ...chat, model }));
  updateCachedChat(appQueryClient, { chatId, canvasId, updater: (chat) => ({ ...chat, model }) });
}
