import type { ActionItem } from "@/api/types";
import { newMessageId } from "@/client/chat/store/chat-message";
import { buildUserChatMessage } from "@/client/chat/store/message-parts";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";

/** Lets the assistant work on a proposed change. A failure is kept with the chat, whose view offers another try. */
export function askAboutActionItem(
  canvasId: string,
  chatId: string,
  actionItem: ActionItem,
  text: string,
): void {
  const parts = [{ type: "action_item", actionItem } as const, { type: "text", text } as const];
  void canvasChatActions(canvasId).postCanvasMessage(chatId, buildUserChatMessage(newMessageId(), parts));
}
