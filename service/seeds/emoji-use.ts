/*
 * Goes through the log of every chat and makes one call for each person on each emoji, so it has
 * to run after the seeds that write messages.
 */
import type { ServiceContext } from "../context";
import { entriesOf, isMessage } from "../records/chat-log";
import { chats } from "../records/chats";
import { countReactions } from "../records/emoji-use";

/** Counts the reactions that messages already have. */
export function seedEmojiUse({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const chat of chats(store).list()) {
      for (const { reactions } of entriesOf(store, chat.id).filter(isMessage)) {
        for (const [emoji, people] of Object.entries(reactions)) {
          for (const id of people) countReactions(store, id, emoji, 1);
        }
      }
    }
  });
}
