/*
 * Stores two bots as people of Northwind, in one transaction. Each starts from what `newPerson`
 * gives and overrides some of its fields.
 */
import type { ServiceContext } from "../context";
import { newPerson, people } from "../records/people";
import { NORTHWIND } from "./northwind";

/** Beside the bots that work: one that has retired, and the one that comes with Korvel. */
export function seedBots({ store }: ServiceContext): void {
  store.transaction(() => {
    // `newPerson` is spread first, so that the fields below win over its own.
    people(store).put({
      ...newPerson("user_bot_standup", NORTHWIND),
      type: "bot",
      email: "bot-standup@northwind.example",
      first_name: "Standup",
      title: "Meeting notes",
      description: "Asked everybody each morning what they were up to",
      status: "disabled",
    });
    // Names no `status`, and so keeps the one from `newPerson`.
    people(store).put({
      ...newPerson("user_bot_korvel", NORTHWIND),
      type: "bot",
      email: "assistant@korvel.example",
      first_name: "Korvel",
      title: "Assistant",
      description: "Does what nobody in particular has asked for, such as keeping the wiki",
    });
  });
}
