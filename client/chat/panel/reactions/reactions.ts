import type { User } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { userDisplayName } from "@/client/core/format/people";
import { countOf } from "@/client/core/format/words";

/** The assistant's id among people who reacted. */
export const ASSISTANT_REACTOR_ID = "korvel";

/** How many people a tooltip names. */
const MAX_NAMES = 6;

const listFormat = new Intl.ListFormat("en", { type: "conjunction" });

/** One emoji under a text, over all the messages that the text came in. */
export interface ReactionEntry {
  readonly emoji: string;
  readonly count: number;
  /** In the order in which they were met. */
  readonly reactorIds: readonly string[];
  /** Whether the viewer is among those who reacted. */
  readonly active: boolean;
  readonly byKorvel: boolean;
}

type ReactedMessage = Pick<ChatMessage, "id" | "reactions">;

export function reactionEntries(messages: readonly ReactedMessage[], viewerId: string): ReactionEntry[] {
  const reactors = new Map<string, Set<string>>();
  for (const { reactions = {} } of messages) {
    for (const [emoji, ids] of Object.entries(reactions)) {
      if (ids.length > 0) reactors.set(emoji, new Set([...(reactors.get(emoji) ?? []), ...ids]));
    }
  }
  return Array.from(reactors, ([emoji, ids]) => ({
    emoji,
    count: ids.size,
    reactorIds: [...ids],
    active: ids.has(viewerId),
    byKorvel: ids.has(ASSISTANT_REACTOR_ID),
  }));
}

/**
 * The messages that a click on an emoji changes: all that the viewer put it on when it goes, else the last one that
 * has it already, else the last one.
 */
export function messagesToChange<Message extends ReactedMessage>(
  messages: readonly Message[],
  emoji: string,
  viewerId: string,
): { readonly active: boolean; readonly targets: readonly Message[] } {
  const reactorsOf = ({ reactions = {} }: Message) => reactions[emoji] ?? [];
  const own = messages.filter((message) => reactorsOf(message).includes(viewerId));
  if (own.length > 0) return { active: false, targets: own };
  const target = messages.findLast((message) => reactorsOf(message).length > 0) ?? messages.at(-1);
  return { active: true, targets: target ? [target] : [] };
}

/** "You, Korvel and Ana Ruiz", or how many they are. */
export function describeReactors(
  reactorIds: readonly string[],
  currentUserId: string,
  usersById: ReadonlyMap<string, User>,
): string {
  const others = reactorIds.filter((id) => id !== currentUserId && id !== ASSISTANT_REACTOR_ID);
  const names = [
    ...(reactorIds.includes(currentUserId) ? ["You"] : []),
    ...(reactorIds.includes(ASSISTANT_REACTOR_ID) ? ["Korvel"] : []),
    ...others.flatMap((id) => {
      const user = usersById.get(id);
      return user ? [userDisplayName(user)] : [];
    }),
  ];
  const count = reactorIds.length;
  if (names.length === 0) return `${count} ${count === 1 ? "person" : "people"}`;

  const named = names.slice(0, MAX_NAMES);
  if (named.length < count && named.length === MAX_NAMES) named.pop();
  const unnamed = count - named.length;
  return listFormat.format(unnamed > 0 ? [...named, countOf(unnamed, "other")] : named);
}
