import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { addCanvas } from "../records/add-canvas";
import { addAutomationLike } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { installsOf, liveVersion } from "../records/publications";
import { storePolicy } from "../records/restrictions";
import { showFilesNamedIn } from "../rights/show-files";
import { installedPolicy } from "./installed-policy";

/**
 * Somebody's own automation from a listing: the one they have, or a new one. That is switched off, since nothing that
 * its author had in mind should start before its new owner has looked at it.
 */
export function install(service: ServiceContext, person: Person, listing: CanvasRecord): CanvasRecord {
  const { store } = service;
  const version = liveVersion(store, listing);
  if (!version) throw new ServiceError(409, "This automation is no longer offered in the Marketplace");
  const existing = installsOf(store, listing.id).find(({ creator_id }) => creator_id === person.id);
  if (existing) return existing;
  const { snapshot, triggers, channels, keeps_to_itself } = version;
  const { title, icon = null, icon_file_id = null, content, default_model = null } = snapshot;
  return store.transaction(() => {
    const look = { title, icon, icon_file_id, content };
    const canvas = addCanvas(service, person, {
      canvas_type: "agent",
      installed_from: listing.id,
      ...look,
    });
    showFilesNamedIn(store, Buffer.from(content), person, { kind: "text", id: canvas.id });
    const automation = addAutomationLike(store, canvas.id, { triggers, channels, default_model });
    storePolicy(store, automation.id, installedPolicy(store, canvas, automation, snapshot), keeps_to_itself);
    return canvas;
  });
}
