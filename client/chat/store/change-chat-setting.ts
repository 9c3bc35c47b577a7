import type { Chat } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { updateCachedChat } from "@/client/core/queries/chat-cache";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type ChatOfCanvas, getChatState, updateChatState } from "./canvas-states";
import type { ChatState } from "./chat-state";

type SettingName = "mode" | "model";

interface SettingChange<Name extends SettingName = SettingName> {
  readonly name: Name;
  /** The value that the service holds, to which a refused choice returns. */
  confirmed: ChatState[Name];
  wanted: ChatState[Name];
}

/** By chat and setting, while the service is being told. */
const changes = new Map<string, SettingChange>();

/** Chooses something of a chat that the window knows. It shows at once, and returns when the service refuses it. */
export async function changeChatSetting<Name extends SettingName>(
  chat: ChatOfCanvas,
  name: Name,
  wanted: ChatState[Name],
): Promise<void> {
  const confirmed = getChatState(chat.canvasId, chat.chatId)?.[name];
  if (confirmed === undefined || wanted === confirmed) return;
  show(chat, name, wanted);

  const key = `${chat.chatId} ${name}`;
  const running = changes.get(key);
  if (running) {
    running.wanted = wanted;
    return;
  }
  const change: SettingChange<Name> = { name, confirmed, wanted };
  changes.set(key, change);
  await tellService(chat, change);
  changes.delete(key);
}

/** One request after the other, so that the last choice is the one that stays. */
async function tellService(chat: ChatOfCanvas, change: SettingChange): Promise<void> {
  const { name } = change;
  while (change.wanted !== change.confirmed) {
    const asked = change.wanted;
    try {
      const { data, error } = await apiClient.PATCH("/chats/{chat_id}", {
        params: { path: { chat_id: chat.chatId } },
        body: { [name]: asked },
      });
      if (error) throw error;
      // The service may choose another one than it was asked for.
      change.confirmed = data.data[name] === undefined ? asked : data.data[name];
    } catch (error) {
      showErrorToast(error);
    }
    if (change.wanted !== asked) continue;
    show(chat, name, change.confirmed);
    return;
  }
}

function show({ canvasId, chatId }: ChatOfCanvas, name: SettingName, value: ChatState[SettingName]): void {
  updateChatState(canvasId, chatId, (chat) => ({ ...chat, [name]: value }));
  updateCachedChat(appQueryClient, {
    chatId,
    canvasId,
    updater: (chat): Chat => ({ ...chat, [name]: value }),
  });
}
