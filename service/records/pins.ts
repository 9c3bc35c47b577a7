import type { PinnedItem } from "@/api/types";
import type { ServiceContext } from "../context";
import { canOpen } from "../rights/levels";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { listedCanvasAnswer } from "./canvas-answers";
import { canvases } from "./canvases";
import { folderAnswer } from "./folder-answers";
import { folders } from "./folders";
import type { Person } from "./people";

/** What a person keeps at hand in the sidebar. */
export interface PinRecord extends StoredRecord {
  readonly user_id: string;
  readonly item_type: PinnedItem["item_type"];
  readonly item_id: string;
}

export const pins = collection<PinRecord>("pins");

const allPinsOf = lookup(pins, ({ user_id }) => user_id);

/** A person's pins, the oldest first. Those of things that are gone went with them. */
export function pinsOf(store: Store, person: Person): PinRecord[] {
  return allPinsOf(store, person.id).filter((pin) => pinnedRecord(store, pin));
}

export function pinAnswer(service: ServiceContext, person: Person, pin: PinRecord): PinnedItem {
  const { id, item_type, item_id } = pin;
  return { id, item_type, item_id, item: pinnedItem(service, person, pin) };
}

function pinnedItem(service: ServiceContext, person: Person, pin: PinRecord): PinnedItem["item"] {
  const canvas = pin.item_type === "canvas" && canvases(service.store).get(pin.item_id);
  if (canvas && canOpen(service.store, person, canvas)) return listedCanvasAnswer(service, person, canvas);
  const folder = pin.item_type === "folder" && folders(service.store).get(pin.item_id);
  if (folder && canOpen(service.store, person, folder)) return folderAnswer(service, person, folder);
  return "inaccessible";
}

export function pinnedRecord(store: Store, { item_type, item_id }: Omit<PinRecord, "id" | "user_id">) {
  if (item_type === "canvas") return canvases(store).get(item_id);
  return item_type === "folder" ? folders(store).get(item_id) : undefined;
}
