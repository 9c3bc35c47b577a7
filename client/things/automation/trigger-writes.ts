import type { AutomationTrigger, AutomationTriggerWrite } from "@/api/types";
import { createId } from "@/shared/identifiers";

const UNSAVED = "unsaved";

/** For a trigger that isn't saved yet, where views need to tell it from others. It is never sent. */
export function unsavedTriggerId(): string {
  return createId(UNSAVED);
}

/** Triggers as they are sent, always all of an automation's: the service finds out their names and icons itself. */
export function toTriggerWriteList(triggers: readonly AutomationTrigger[]): AutomationTriggerWrite[] {
  return triggers.map((trigger) => {
    const id = trigger.id.startsWith(`${UNSAVED}_`) ? null : trigger.id;
    if (trigger.type === "rrule") {
      const { type, rrule_expression, timezone, start_at } = trigger;
      return { type, id, rrule_expression, timezone, start_at };
    }
    const { type, event_type, filters = null, data = null } = trigger;
    return { type, id, event_type, filters, data };
  });
}

/** The list with a trigger at its end or, when an existing one was edited, in that one's place. */
export function upsertTrigger(
  triggers: readonly AutomationTriggerWrite[],
  trigger: AutomationTriggerWrite,
  editedId?: string,
): AutomationTriggerWrite[] {
  if (!editedId) return [...triggers, trigger];
  return triggers.map((each) => (each.id === editedId ? { ...trigger, id: editedId } : each));
}
