import { collection, type Store, type StoredRecord } from "../store/store";

/** How many messages have each emoji from a person. Under the person's id. */
interface EmojiUse extends StoredRecord {
  readonly counts: Readonly<Record<string, number>>;
}

const emojiUse = collection<EmojiUse>("emoji-use");

/** Notes that somebody set so many reactions with an emoji, or took them back. */
export function countReactions(store: Store, personId: string, emoji: string, difference: number): void {
  // A map, since an emoji is any text that a client sends.
  const counts = countsOf(store, personId);
  const count = (counts.get(emoji) ?? 0) + difference;
  if (count > 0) counts.set(emoji, count);
  else counts.delete(emoji);
  emojiUse(store).put({ id: personId, counts: Object.fromEntries(counts) });
}

/** The emoji that somebody reacts with, most frequent first. */
export function frequentEmoji(store: Store, personId: string): string[] {
  return [...countsOf(store, personId)].sort(([, a], [, b]) => b - a).map(([emoji]) => emoji);
}

function countsOf(store: Store, personId: string): Map<string, number> {
  return new Map(Object.entries(emojiUse(store).get(personId)?.counts ?? {}));
}
