import type { ServiceContext } from "../context";
import { lastWriters } from "../documents/last-writers";
import type { AutomationRecord } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { type Person, people } from "../records/people";
import { isMember } from "../rights/levels";

/**
 * Who, beside the one for whom it works, has told an automation last what to do or what starts it, and who has written
 * the message that it answers. They read what comes of it; whoever can't open the automation any more doesn't.
 */
export function guidesOf(
  service: ServiceContext,
  { changed_by }: AutomationRecord,
  canvas: CanvasRecord,
  worker: Person,
  sender?: Person,
): string[] {
  // What a bot may open is there for everybody's automations.
  if (worker.type === "bot") return [];
  // What an installed automation is told comes from its listing, which its owner has chosen.
  const writers = canvas.installed_from ? [] : lastWriters(service, canvas.id);
  const ids = new Set([...writers, changed_by ?? canvas.creator_id]);
  if (writers.length === 0) ids.add(canvas.creator_id);
  ids.delete(worker.id);
  const readers = [...ids].filter((id) => isMember(service.store, people(service.store).get(id), canvas));
  // The run is the sender's, too.
  return sender && sender.id !== worker.id ? [...new Set([...readers, sender.id])] : readers;
}
