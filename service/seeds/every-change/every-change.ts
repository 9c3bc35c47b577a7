/*
 * Fills one canvas with proposed changes as action items, so that the kinds in changeKinds can be
 * seen side by side. seedEveryChange sows two canvases, then stores a note as a file, and hands
 * that file to everyChange, which gathers the forms of changesOutside and changesHere into a flat
 * list of actions. Each action becomes an item on the canvas. All of it runs in one transaction of
 * the store.
 */
import type { ActionItemAction, ActionItemFile } from "@/api/types";
import { changeKinds } from "../../action-items/change-kinds";
import { newItem } from "../../action-items/new-item";
import type { ServiceContext } from "../../context";
import { newFile, storeFile } from "../../files/files";
import { actionItems } from "../../records/action-items";
import { addPlace } from "../../records/file-places";
import { canvasId, EVERYONE, sowCanvas } from "../canvas-seed";
import { NORTHWIND } from "../northwind";
import { BETA_CHANGES } from "../proposed-changes";
import { changesHere, WIKI_OF_CUSTOMERS } from "./changes-here";
import { changesOutside, type Fields } from "./changes-outside";

export const EVERY_CHANGE = canvasId("everychange");

/**
 * A fixed time rather than the clock's, so canvases and items get the same dates on every run.
 */
const SOWN_AT = "2026-11-05T09:00:00.000Z";

const NOTE = "# Note to the late teams\n\nYou asked for a later start. **28 March** is yours.\n";

/** A canvas with a proposed change of every kind, and with several where its card has several forms. */
export function seedEveryChange(service: ServiceContext): void {
  const { store } = service;
  store.transaction(() => {
    sowCanvas(store, {
      id: EVERY_CHANGE,
      title: "Everything the launch needs",
      creator_id: "user_ana",
      grants: [EVERYONE],
      updated_at: SOWN_AT,
      content: "What would have to change here and elsewhere before the launch, one card for each.\n",
    });
    // WIKI_OF_CUSTOMERS comes from the module of the changes here, so its id has to be the one
    // that module exports.
    sowCanvas(store, {
      id: WIKI_OF_CUSTOMERS,
      title: "What customers say",
      creator_id: "user_leila",
      type: "wiki",
      grants: [EVERYONE],
      updated_at: SOWN_AT,
      content: "Collected from talks and letters.\n",
    });
    // sowNote runs once, before the first item is made, so all the changes share one stored file.
    for (const [index, action] of everyChange(sowNote(service)).entries()) {
      // The number is the position in the flat list, not the kind: a kind with two forms takes two
      // numbers, and a form added early shifts the ids of all later items.
      const item = newItem(`action_item_every_${index}`, action, SOWN_AT);
      actionItems(store).put({ id: item.id, canvas_id: EVERY_CHANGE, chat_id: null, item });
    }
  });
}

function everyChange(file: ActionItemFile): ActionItemAction[] {
  const forms: Readonly<Record<string, readonly Fields[]>> = {
    ...changesOutside(file),
    ...changesHere(file),
  };
  // The order of changeKinds decides the order of the items. A kind without forms falls back to
  // the BETA_CHANGES of that type, and if there are none either, it adds nothing and raises no
  // error. The type is written after the fields so that the key has the last word.
  return Object.keys(changeKinds).flatMap(
    (type) =>
      forms[type]?.map((fields) => ({ ...fields, type })) ??
      Object.values(BETA_CHANGES).filter((action) => action.type === type),
  );
}

/** A file that changes take along. */
function sowNote(service: ServiceContext): ActionItemFile {
  const place = { organization_id: NORTHWIND, owner_id: "user_ana", size: 0 };
  const file = newFile(service, {
    ...place,
    filename: "Note to the late teams.md",
    content_type: "text/markdown",
  });
  const { id, filename, content_type } = storeFile(service, file, NOTE);
  // Has to be noted here, because seedFilePlaces looks through the texts of canvases and through
  // chats, but not through action items.
  addPlace(service.store, id, { kind: "action_items", id: EVERY_CHANGE });
  return { id, title: filename, content_type, url: null };
}
