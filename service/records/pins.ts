/*
 * Remembers what each person pinned, as the kind and id of a thing, and turns that into answers
 * for the sidebar. A pin holds no copy of its thing, so reading looks it up again in the
 * collection of its kind. Listing drops pins whose thing is gone. Answering also asks for access,
 * so a pin whose thing exists but is closed to the person stays in the list and says so.
 */
import type { PinnedItem } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { appLevelOf } from "../rights/apps";
import { canOpen } from "../rights/levels";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { appAnswer, apps } from "./apps";
import { listedCanvasAnswer } from "./canvas-answers";
import { canvases } from "./canvases";
import { folderAnswer } from "./folder-answers";
import { folders } from "./folders";
import type { Person } from "./people";
import { savedCanvasListViewAnswer, savedCanvasListViews } from "./saved-canvas-list-views";

/** What a person keeps at hand in the sidebar. */
export interface PinRecord extends StoredRecord {
  readonly user_id: string;
  readonly item_type: PinnedItem["item_type"];
  readonly item_id: string;
}

export const pins = collection<PinRecord>("pins");

/**
 * Unfiltered, so that pinItem also finds a pin whose thing no longer resolves and doesn't store a
 * second one.
 */
const allPinsOf = lookup(pins, ({ user_id }) => user_id);

/** Everybody's. */
export const pinsOfItem = lookup(pins, ({ item_id }) => item_id);

/** A person's pins, the oldest first. Those of things that are gone went with them. */
export function pinsOf(store: Store, person: Person): PinRecord[] {
  return allPinsOf(store, person.id).filter((pin) => pinnedRecord(store, person, pin));
}

export function pinAnswer(service: ServiceContext, person: Person, pin: PinRecord): PinnedItem {
  const { id, item_type, item_id } = pin;
  return { id, item_type, item_id, item: pinnedItem(service, person, pin) };
}

/**
 * The kinds exclude each other: for a pinned canvas that the person may not open, the folder, app
 * and view steps all give false, and the answer ends as "inaccessible".
 */
function pinnedItem(service: ServiceContext, person: Person, pin: PinRecord): PinnedItem["item"] {
  const canvas = pin.item_type === "canvas" && canvases(service.store).get(pin.item_id);
  if (canvas && canOpen(service.store, person, canvas)) return listedCanvasAnswer(service, person, canvas);
  const folder = pin.item_type === "folder" && folders(service.store).get(pin.item_id);
  if (folder && canOpen(service.store, person, folder)) return folderAnswer(service, person, folder);
  const app = pin.item_type === "app" && apps(service.store).get(pin.item_id);
  if (app && appLevelOf(service.store, person, app)) return appAnswer(service, app);
  const view = pin.item_type === "saved_canvas_list_view" && ownView(service.store, person, pin.item_id);
  return view ? savedCanvasListViewAnswer(view) : "inaccessible";
}

type PinnableItem = Pick<PinRecord, "item_type" | "item_id">;

/** Puts a thing at the end of somebody's pins, unless it is pinned already. */
export function pinItem(store: Store, person: Person, { item_type, item_id }: PinnableItem): PinRecord {
  // Kind and id must both match. Pinning again returns the old record, which keeps its place.
  const existing = allPinsOf(store, person.id).find(
    (pin) => pin.item_type === item_type && pin.item_id === item_id,
  );
  return existing ?? pins(store).put({ id: createId("pin"), user_id: person.id, item_type, item_id });
}

/**
 * Tells whether the thing still exists, not whether the person may open it. A kind without a case
 * here would give undefined, and pinsOf would drop its pins.
 */
export function pinnedRecord(store: Store, person: Person, { item_type, item_id }: PinnableItem) {
  switch (item_type) {
    case "canvas":
      return canvases(store).get(item_id);
    case "folder":
      return folders(store).get(item_id);
    case "app":
      return apps(store).get(item_id);
    case "saved_canvas_list_view":
      return ownView(store, person, item_id);
  }
}

/**
 * Somebody else's view gives undefined, the same as one that is gone.
 */
function ownView(store: Store, person: Person, id: string) {
  const view = savedCanvasListViews(store).get(id);
  return view?.user_id === person.id ? view : undefined;
}
