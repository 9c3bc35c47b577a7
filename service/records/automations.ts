import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";

/** What makes a canvas of type "agent" run by itself. Its id is that of the automation's definition. */
export interface AutomationRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly enabled: boolean;
}

export const automations = collection<AutomationRecord>("automations");

export const automationsOfCanvas = lookup(automations, ({ canvas_id }) => canvas_id);
