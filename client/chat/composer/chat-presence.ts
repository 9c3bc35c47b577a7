import { useEffect, useState } from "react";
import type { AwarenessStates } from "@/client/editor/collaboration/provider/awareness-state";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";

/** Somebody else who is about to say something in the chat. */
export interface PresentPerson {
  readonly id: string;
  readonly name: string;
  readonly activity: "typing" | "dictating";
}

const NOBODY: readonly PresentPerson[] = [];

/** Who else writes or dictates in a chat. The list stays the same while nothing of it changes. */
export function useChatPresence(
  provider: Pick<KorvelCollaborationProvider, "awareness" | "getAwarenessStates"> | null | undefined,
  chatId: string | null | undefined,
  ownUserId: string | null | undefined,
): readonly PresentPerson[] {
  const [present, setPresent] = useState(NOBODY);
  useEffect(() => {
    const awareness = provider?.awareness;
    if (!awareness || !chatId) return undefined;
    let told: readonly PresentPerson[] | undefined;
    const update = () => {
      const next = peopleInChat(provider.getAwarenessStates(), chatId, ownUserId);
      // Each caret that moves asks, and React keeps what it is told in vain until the view is drawn again.
      if (told && areSame(told, next)) return;
      told = next;
      setPresent((current) => (areSame(current, next) ? current : next));
    };
    update();
    awareness.on("update", update);
    return () => {
      awareness.off("update", update);
      setPresent(NOBODY);
    };
  }, [provider, chatId, ownUserId]);
  return present;
}

/** Every person once, however many windows they have open. */
export function peopleInChat(
  states: AwarenessStates,
  chatId: string,
  ownUserId: string | null | undefined,
): PresentPerson[] {
  const people = new Map<string, PresentPerson>();
  for (const { user } of states.values()) {
    if (!user || user.id === ownUserId) continue;
    const isDictating = user.isDictatingInChat === chatId;
    if (!isDictating && user.isTypingInChat !== chatId) continue;
    if (people.get(user.id)?.activity === "dictating") continue;
    people.set(user.id, { id: user.id, name: user.name, activity: isDictating ? "dictating" : "typing" });
  }
  return [...people.values()];
}

function areSame(before: readonly PresentPerson[], now: readonly PresentPerson[]): boolean {
  return (
    before.length === now.length &&
    before.every(({ id, name, activity }, index) => {
      const other = now[index];
      return id === other?.id && name === other.name && activity === other.activity;
    })
  );
}

/** The words on who is typing or dictating in the chat; empty when nobody is. */
export function presenceText(people: readonly PresentPerson[]): string {
  const [first, second] = people;
  if (!first) return "";
  if (people.length > 2) return "Several people are typing...";
  if (!second) return `${first.name} is ${first.activity}...`;
  if (first.activity === second.activity) return `${first.name} and ${second.name} are ${first.activity}...`;
  const [typing, dictating] = first.activity === "typing" ? [first, second] : [second, first];
  return `${typing.name} is typing, ${dictating.name} is dictating...`;
}
