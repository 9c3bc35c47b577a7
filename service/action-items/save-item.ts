import type { ActionItem, ActionItemUpsertEvent } from "@/api/types";
import { openConversation } from "../assistant/conversation";
import type { ServiceContext } from "../context";
import { type ActionItemRecord, actionItems } from "../records/action-items";
import { chats } from "../records/chats";
import { isBeingDecided } from "./decisions";

/** Keeps a change that the assistant proposes or rewrites, and shows it in its chat. */
export function proposeItem(service: ServiceContext, record: ActionItemRecord): void {
  const saved = actionItems(service.store).put(record);
  tellChat(service, saved, saved.item);
}

/** Keeps what became of a proposed change, and tells the chat that shows it. */
export function saveItem(service: ServiceContext, record: ActionItemRecord): ActionItem {
  const saved = actionItems(service.store).put(record);
  tellChat(service, saved, saved.item, { shown_before: true });
  return saved.item;
}

/** Forgets a change that somebody discarded. One that is being carried out stays, with what becomes of it. */
export function removeItem(service: ServiceContext, id: string): void {
  const record = actionItems(service.store).get(id);
  if (!record || isBeingDecided(service.store, id) || record.item.interaction?.state === "running") return;
  actionItems(service.store).remove(id);
  tellChat(service, record, null, { shown_before: true });
}

function tellChat(
  service: ServiceContext,
  { id, chat_id }: ActionItemRecord,
  item: ActionItem | null,
  more: Pick<ActionItemUpsertEvent, "shown_before"> = {},
): void {
  const chat = chat_id && chats(service.store).get(chat_id);
  if (!chat) return;
  openConversation(service, chat).log.addEvent({
    type: "action_item_upsert",
    action_item_id: id,
    data: item && JSON.stringify(item),
    display_location: item?.display_location === "chat" ? "chat" : "canvas",
    ...more,
  });
}
