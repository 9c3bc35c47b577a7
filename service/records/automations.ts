import type { AutomationTrigger, BlueprintChannel } from "@/api/types";
import { createId } from "@/shared/identifiers";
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
  /** Who last changed its name or what starts it. */
  readonly changed_by?: string;
}

export const automations = collection<AutomationRecord>("automations");

export const automationsOfCanvas = lookup(automations, ({ canvas_id }) => canvas_id);

export function automationOf(store: Store, canvasId: string): AutomationRecord | undefined {
  return automationsOfCanvas(store, canvasId)[0];
}

/** Does the same for another canvas. It is switched off, and nothing that starts the first one starts this one. */
export function addAutomationLike(
  store: Store,
  canvasId: string,
  { triggers = [], channels = [], default_model = null }: Partial<AutomationRecord>,
): AutomationRecord {
  return automations(store).put({
    id: createId("blueprint"),
    canvas_id: canvasId,
    enabled: false,
    // Addresses follow from the ids.
    triggers: triggers.map((trigger) => ({ ...trigger, id: createId("trigger") })),
    channels: channels.map((channel) => ({ ...channel, id: createId("channel") })),
    default_model,
  });
}
