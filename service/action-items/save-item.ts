import type { ActionItem } from "@/api/types";
import { openConversation } from "../assistant/conversation";
import type { ServiceContext } from "../context";
import { type ActionItemRecord, actionItems } from "../records/action-items";
import { chats } from "../records/chats";

/** Keeps a new copy of a proposed change, and tells the chat in which it was proposed. */
export function saveItem(service: ServiceContext, record: ActionItemRecord): ActionItem {
  const { store } = service;
  const { chat_id, item } = actionItems(store).put(record);
  const chat = chat_id && chats(store).get(chat_id);
  if (chat) {
    openConversation(service, chat).log.addEvent({
      type: "action_item_upsert",
      action_item_id: item.id,
      data: JSON.stringify(item),
      display_location: item.display_location === "chat" ? "chat" : "canvas",
    });
  }
  return item;
}
