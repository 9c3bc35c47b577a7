import { openConversation } from "../assistant/conversation";
import type { ServiceContext } from "../context";
import { chats } from "../records/chats";
import type { CanvasVersion } from "./versions";

/** Tells the chat in which the assistant was asked what it has written in the canvas. */
export function showVersionInChat(
  service: ServiceContext,
  { id: history_id, version }: CanvasVersion,
  chatId: string,
): void {
  const chat = chats(service.store).get(chatId);
  if (!chat) return;
  const attachment = { type: "canvas_history", history_id, version } as const;
  openConversation(service, chat).log.addEvent({ type: "attachment", attachment });
}
