import type { ActionItem } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";

/** A change that the assistant proposes beside a canvas, for people to accept or reject. It goes by its item's id. */
export interface ActionItemRecord extends StoredRecord {
  readonly canvas_id: string;
  /** The chat in which it was proposed, which hears what becomes of it. */
  readonly chat_id: string | null;
  readonly item: ActionItem;
}

export const actionItems = collection<ActionItemRecord>("action-items");

/** Of one canvas, oldest first. */
export const actionItemsOf = lookup(actionItems, ({ canvas_id }) => canvas_id);
