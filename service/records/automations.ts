import type { AutomationTrigger, BlueprintChannel } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/**
 * What makes a canvas of type "agent" run by itself. Its id is that of the automation's definition; its restrictions
 * are kept under that id too.
 */
export interface AutomationRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly enabled: boolean;
  readonly triggers?: readonly AutomationTrigger[];
  readonly channels?: readonly BlueprintChannel[];
  /** As whom the assistant works in its runs. Without one it works as whoever starts them. */
  readonly run_as_user_id?: string | null;
  readonly default_model?: string | null;
}

export const automations = collection<AutomationRecord>("automations");

export const automationsOfCanvas = lookup(automations, ({ canvas_id }) => canvas_id);

export function automationOf(store: Store, canvasId: string): AutomationRecord | undefined {
  return automationsOfCanvas(store, canvasId)[0];
}
