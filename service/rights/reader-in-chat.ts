import { runOf } from "../records/automation-runs";
import { automations } from "../records/automations";
import { notesWishes } from "../records/calendar-event-preferences";
import { canvases } from "../records/canvases";
import type { ChatRecord } from "../records/chats";
import { keepsToItself } from "../records/keeps-to-itself";
import { type Person, people } from "../records/people";
import type { Store } from "../store/store";
import { isMember, type Reader } from "./levels";

/**
 * For whom the assistant works in a chat, with all who have a say in it: who else speaks in the same turn, who told an
 * automation what to do, and who said how the notes of a meeting are to be.
 */
export function readerInChat(
  store: Store,
  { id, canvas_id }: ChatRecord,
  person: Person,
  { speakers, asksForNotes = false }: { speakers: Iterable<string>; asksForNotes?: boolean },
): Reader {
  const run = runOf(store, canvas_id);
  const guides = asksForNotes ? guestsWhoReadNotes(store, canvas_id) : (run?.guided_by ?? []);
  const ids = new Set([...speakers, ...guides]);
  ids.delete(person.id);
  const others = [...ids].flatMap((other) => people(store).get(other) ?? []);
  const isRestricted = run !== undefined && keepsToItself(store, run.automation_id);
  if (others.length === 0 && !isRestricted) return person;
  const automation = run && automations(store).get(run.automation_id)?.canvas_id;
  const isOfAutomation = (canvasId: string) =>
    canvasId === automation || runOf(store, canvasId)?.automation_id === run?.automation_id;
  return {
    ...person,
    bounds: {
      others,
      home: [id, ...(run || asksForNotes ? [canvas_id] : []), ...(automation ? [automation] : [])],
      isClosed: (canvasId) => isRestricted && !isOfAutomation(canvasId),
    },
  };
}

/** Whoever can't open the notes learns nothing by what they asked for there. */
function guestsWhoReadNotes(store: Store, canvasId: string): string[] {
  const canvas = canvases(store).get(canvasId);
  const id = canvas && notesWishes(store, canvas)?.authorId;
  return id && isMember(store, people(store).get(id), canvas) ? [id] : [];
}
