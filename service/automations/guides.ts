import type { ServiceContext } from "../context";
import { lastWriters } from "../documents/last-writers";
import type { AutomationRecord } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { people } from "../records/people";
import { isMember } from "../rights/levels";

/**
 * Who, beside its creator, has told an automation last what to do or what starts it. Whoever can't open it any more
 * doesn't read what comes of it.
 */
export function guidesOf(
  service: ServiceContext,
  { changed_by }: AutomationRecord,
  canvas: CanvasRecord,
): string[] {
  // What an installed automation is told comes from its listing, which its owner has chosen.
  const ids = new Set(canvas.installed_from ? [] : lastWriters(service, canvas.id));
  if (changed_by) ids.add(changed_by);
  ids.delete(canvas.creator_id);
  return [...ids].filter((id) => isMember(service.store, people(service.store).get(id), canvas));
}
