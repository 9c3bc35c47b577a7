/*
 * Puts one pin for each entry of a short list, all for the same user and in one transaction.
 */
import type { PinnedItem } from "@/api/types";
import type { ServiceContext } from "../context";
import { pins } from "../records/pins";
import { IMPORTER_CHAT } from "./sidebars";

const PINNED: [PinnedItem["item_type"], string][] = [
  ["folder", "folder_releases"],
  ["saved_canvas_list_view", "view_ana_2"],
  // She could open it once.
  ["canvas", IMPORTER_CHAT],
];

/** What Ana has pinned beside her canvases. */
export function seedPins({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const [item_type, item_id] of PINNED) {
      // The type isn't part of the id, so two pinned things need different item ids even when
      // their types differ.
      pins(store).put({ id: `pin_user_ana_${item_id}`, user_id: "user_ana", item_type, item_id });
    }
  });
}
