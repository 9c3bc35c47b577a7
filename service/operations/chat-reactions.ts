/*
 * Sets or takes back a person's emoji on a message and lists the emoji they use most. A change is
 * stored with its count in one transaction and then told to the chat's log.
 */
import { openConversation } from "../assistant/conversation";
import { notFound } from "../contract/service-error";
import { chatLog, entriesOf, isMessage } from "../records/chat-log";
import { countReactions, frequentEmoji } from "../records/emoji-use";
import { chatFor } from "../rights/chats";
import { operations } from "./operations";

const MOST_FREQUENT = 16;

export const chatReactions = operations({
  setMessageReaction({ user, path, body, store, service }) {
    const chat = chatFor(store, user, path.chat_id);
    const message = entriesOf(store, chat.id).find(({ id }) => id === path.message_id);
    if (!message || !isMessage(message) || message.role === "tool") throw notFound("Message");
    // A map, since an emoji is any text that a client sends.
    const reactions = new Map(Object.entries(message.reactions));
    const reactors = reactions.get(body.emoji) ?? [];
    const others = reactors.filter((id) => id !== user.id);
    // True if the person is among the reactors, as leaving them out then shortens the list.
    const isSet = others.length < reactors.length;
    // Asking for the state that already holds changes nothing. From version 4, setting an emoji
    // gives 5; sending that again still answers 5, with no event and no second count.
    if (isSet !== body.active) {
      const changed = body.active ? [...reactors, user.id] : others;
      // An emoji nobody uses any more is removed instead of kept with an empty list.
      if (changed.length > 0) reactions.set(body.emoji, changed);
      else reactions.delete(body.emoji);
    }
    const data = {
      message_id: message.id,
      reactions: Object.fromEntries(reactions),
      reactions_version: message.reactions_version + (isSet === body.active ? 0 : 1),
    };
    if (data.reactions_version > message.reactions_version) {
      const { message_id: _, ...changes } = data;
      store.transaction(() => {
        chatLog(store).put({ ...message, ...changes });
        countReactions(store, user.id, body.emoji, isSet ? -1 : 1);
      });
      openConversation(service, chat).log.addEvent({ type: "message_reactions_updated", ...data }, user.id);
    }
    return { data };
  },

  listFrequentEmoji({ user, store }) {
    return { data: frequentEmoji(store, user.id).slice(0, MOST_FREQUENT) };
  },
});
