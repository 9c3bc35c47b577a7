import { isDeepStrictEqual } from "node:util";
import type { ActionItem } from "@/api/types";
import { growingCollection } from "../store/growing-collection";
import type { Store, StoredRecord } from "../store/store";

/** A change that the assistant proposes beside a canvas, for people to accept or reject. It goes by its item's id. */
export interface ActionItemRecord extends StoredRecord {
  readonly canvas_id: string;
  /** The chat in which it was proposed, which hears what becomes of it. */
  readonly chat_id: string | null;
  readonly item: ActionItem;
  /** What undoing it needs to know, when it changed something in the workspace. */
  readonly memory?: unknown;
}

const AGENT_CHAT = "item.interaction.subagent_chat_id";
const AGENT_STATE = "item.interaction.state";

export const actionItems = growingCollection<ActionItemRecord>("action-items", {
  by: ["canvas_id", AGENT_CHAT, AGENT_STATE],
});

/** Of one canvas, oldest first. */
export function actionItemsOf(store: Store, canvasId: string): readonly ActionItemRecord[] {
  return actionItems(store).listBy("canvas_id", canvasId);
}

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

/** The change that an agent carries out in this chat at the moment. */
export function itemWorkedOnIn(store: Store, chatId: string): ActionItemRecord | undefined {
  return actionItems(store)
    .listBy(AGENT_CHAT, chatId)
    .find(({ item }) => item.interaction?.state === "running");
}

/** Those that agents carry out at the moment. */
export function itemsWorkedOn(store: Store): readonly ActionItemRecord[] {
  return actionItems(store).listBy(AGENT_STATE, "running");
}
