import { isDeepStrictEqual } from "node:util";
import type { ActionItem } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** A change that the assistant proposes beside a canvas, for people to accept or reject. It goes by its item's id. */
export interface ActionItemRecord extends StoredRecord {
  readonly canvas_id: string;
  /** The chat in which it was proposed, which hears what becomes of it. */
  readonly chat_id: string | null;
  readonly item: ActionItem;
  /** What undoing it needs to know, when it changed something in the workspace. */
  readonly memory?: unknown;
}

export const actionItems = collection<ActionItemRecord>("action-items");

/** Of one canvas, oldest first. */
export const actionItemsOf = lookup(actionItems, ({ canvas_id }) => canvas_id);

/** A change as lists of canvases count it. There may be hundreds, with long texts. */
export function listedItemAnswer({ item }: ActionItemRecord): ActionItem {
  const { id, action, result, target_system } = item;
  return {
    id,
    action: { type: action.type },
    ...(result && { result: { status: result.status } }),
    ...(target_system && { target_system }),
  };
}

/** Whether two copies of a change differ at most in what people edit on its card. */
export function hasSameState(one: ActionItem, other: ActionItem): boolean {
  const { action: _, is_collapsed: __, ...ours } = one;
  const { action: ___, is_collapsed: ____, ...theirs } = other;
  return isDeepStrictEqual(ours, theirs);
}

const workedOnIn = lookup(actionItems, ({ item: { interaction } }) =>
  interaction?.state === "running" ? (interaction.subagent_chat_id ?? null) : null,
);

/** The change that an agent carries out in this chat at the moment. */
export function itemWorkedOnIn(store: Store, chatId: string): ActionItemRecord | undefined {
  return workedOnIn(store, chatId)[0];
}
