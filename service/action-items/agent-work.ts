import type { ActionItem, ActionItemInteraction } from "@/api/types";
import { changeTask } from "../assistant/change-task";
import { openConversation } from "../assistant/conversation";
import { progressRecords } from "../assistant/progress";
import type { ServiceContext } from "../context";
import { type ActionItemRecord, itemsWorkedOn, itemWorkedOnIn } from "../records/action-items";
import { type ChatRecord, chats, chatsOf, newChat } from "../records/chats";
import type { Person } from "../records/people";
import { sentChangeOf } from "../records/sent-changes";
import { systemOf } from "./change-kinds";
import { saveItem } from "./save-item";
import { sentChangeAddress } from "./send-change";

/** A chat for the agent that carries out a change. Only whoever accepted it can read along. */
export function openAgentChat(
  { store, clock }: ServiceContext,
  person: Person,
  { canvas_id, chat_id }: ActionItemRecord,
): ChatRecord {
  return chats(store).put(
    newChat({
      canvas_id,
      // Kept out of every list.
      parent_chat_id: chat_id ?? chatsOf(store, canvas_id)[0]?.id ?? canvas_id,
      creator_id: person.id,
      created_at: clock.iso(),
    }),
  );
}

/** Hands an accepted change to its agent, in the chat that its interaction names. */
export function startAgent(service: ServiceContext, person: Person, item: ActionItem): void {
  const chat = chats(service.store).get(item.interaction?.subagent_chat_id ?? "");
  if (!chat) return;
  const texts = changeTask(systemOf(item), item.action);
  openConversation(service, chat).post(
    person,
    texts.map((text) => ({ type: "text", text })),
  );
  follow(service, chat);
}

/** Goes on with what the service's end has cut off. */
export function resumeAgents(service: ServiceContext): void {
  for (const { item } of itemsWorkedOn(service.store)) {
    const chat = chats(service.store).get(item.interaction?.subagent_chat_id ?? "");
    if (chat) follow(service, chat);
  }
}

function follow(service: ServiceContext, chat: ChatRecord): void {
  tellOutcome(service, chat).catch((error) => console.error(`The end of ${chat.id} can't be told`, error));
}

/** Tells everybody what has become of the change once its agent has nothing more to do. */
async function tellOutcome(service: ServiceContext, chat: ChatRecord): Promise<void> {
  const { store } = service;
  await openConversation(service, chat).idle();
  // The service ends, and the agent goes on when it is back.
  if (progressRecords(store).get(chat.id)?.is_working) return;
  const record = itemWorkedOnIn(store, chat.id);
  const interaction = record?.item.interaction;
  if (record && interaction) {
    saveItem(service, { ...record, item: decided(service, record.item, interaction) });
  }
}

function decided(service: ServiceContext, item: ActionItem, interaction: ActionItemInteraction): ActionItem {
  const sent = sentChangeOf(service.store, item.id);
  if (!sent) {
    const message = interaction.message ?? "The agent ended without making the change.";
    return { ...item, interaction: { ...interaction, state: "error", message } };
  }
  const { user } = interaction;
  return {
    ...item,
    action: sent.action,
    interaction: { ...interaction, state: "done", message: null },
    result: {
      status: "accepted",
      ...(user && { user }),
      acted_at: sent.sent_at,
      url: sentChangeAddress(service, sent),
    },
  };
}
