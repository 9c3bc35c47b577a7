import { runOf } from "../records/automation-runs";
import { automations } from "../records/automations";
import type { ChatRecord } from "../records/chats";
import { type Person, people } from "../records/people";
import { storedPolicy } from "../records/restrictions";
import type { Store } from "../store/store";
import type { Reader } from "./levels";

/**
 * For whom the assistant works in a chat, with all who have a say in it: who else speaks in the same turn and, in a run
 * in the name of its automation's creator, who told that what to do.
 */
export function readerInChat(
  store: Store,
  { id, canvas_id }: ChatRecord,
  person: Person,
  speakers: Iterable<string>,
): Reader {
  const run = runOf(store, canvas_id);
  const ids = new Set([...speakers, ...(run?.guided_by ?? [])]);
  ids.delete(person.id);
  const others = [...ids].flatMap((other) => people(store).get(other) ?? []);
  const isRestricted =
    run !== undefined && storedPolicy(store, run.automation_id)?.default_access === "no_access";
  if (others.length === 0 && !isRestricted) return person;
  const automation = run && automations(store).get(run.automation_id)?.canvas_id;
  const isOfAutomation = (canvasId: string) =>
    canvasId === automation || runOf(store, canvasId)?.automation_id === run?.automation_id;
  return {
    ...person,
    bounds: {
      others,
      home: [id, ...(run ? [canvas_id] : []), ...(automation ? [automation] : [])],
      isClosed: (canvasId) => isRestricted && !isOfAutomation(canvasId),
    },
  };
}
