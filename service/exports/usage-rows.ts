import { setImmediate as letOthersWork } from "node:timers/promises";
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { entriesOf, isMessage } from "../records/chat-log";
import { type ChatRecord, chatsOf } from "../records/chats";
import { fullName, people } from "../records/people";
import type { Cell } from "./csv";

const COLUMNS = [
  "user_id",
  "name",
  "email",
  "role",
  "status",
  "canvases",
  "chats",
  "chat_messages",
  "skills_installed",
];

/** The chats of so many are read at once: the service answers whoever asks in between. */
const CANVASES_PER_STEP = 20;

/** What each member has made and written until now, under the names of the columns. */
export async function usageRows({ store }: ServiceContext, organizationId: string): Promise<Cell[][]> {
  const ownCanvases = canvases(store)
    .list()
    .filter(({ organization_id }) => organization_id === organizationId);

  const ownChats: ChatRecord[] = [];
  const messages = new Map<string, number>();
  for (const [index, canvas] of ownCanvases.entries()) {
    if (index % CANVASES_PER_STEP === 0) await letOthersWork();
    const found = chatsOf(store, canvas.id);
    ownChats.push(...found);
    for (const entry of found.flatMap(({ id }) => entriesOf(store, id))) {
      if (isMessage(entry) && entry.role === "user" && entry.user_id) countOne(messages, entry.user_id);
    }
  }
  const canvasesMade = countBy(ownCanvases, ({ creator_id }) => creator_id);
  // Chats that an assistant opened for a part of its work were nobody's idea.
  const chatsBegun = countBy(
    ownChats.filter(({ parent_chat_id }) => parent_chat_id === null),
    ({ creator_id }) => creator_id,
  );
  const members = people(store)
    .list()
    .filter(({ organization_id, type }) => organization_id === organizationId && type === "user");
  const rows = members.map((person) => [
    person.id,
    fullName(person),
    person.email,
    person.role,
    person.status,
    canvasesMade.get(person.id) ?? 0,
    chatsBegun.get(person.id) ?? 0,
    messages.get(person.id) ?? 0,
    // This service holds no skills that somebody could install.
    0,
  ]);
  return [COLUMNS, ...rows];
}

function countBy<T>(records: readonly T[], keyOf: (record: T) => string): Map<string, number> {
  const counts = new Map<string, number>();
  for (const record of records) countOne(counts, keyOf(record));
  return counts;
}

function countOne(counts: Map<string, number>, key: string): void {
  counts.set(key, (counts.get(key) ?? 0) + 1);
}
