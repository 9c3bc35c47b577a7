import { progressRecords } from "../assistant/progress";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { runOf } from "../records/automation-runs";
import { type AutomationRecord, automations } from "../records/automations";
import { tellRunFailed } from "../records/canvas-notices";
import { canvases } from "../records/canvases";
import { chats } from "../records/chats";

/** Whoever made an automation hears when a run fails that nobody has started. Answers what ends it. */
export function watchFailedRuns(service: ServiceContext): () => void {
  const { store } = service;
  return progressRecords(store).onChange((change) => {
    if (change.kind !== "put" || !change.previous?.is_working) return;
    const { id, is_working, turn_end } = change.record;
    if (is_working || turn_end !== "failed") return;
    const run = runOf(store, chats(store).get(id)?.canvas_id ?? "");
    if (run?.chat_id !== id || run.invoked_by !== null) return;
    const automation = automations(store).get(run.automation_id);
    const canvas = automation && canvases(store).get(automation.canvas_id);
    if (canvas) tellRunFailed(service, canvas, { link: `/m/${run.canvas_id}` });
  });
}

/** The same for a run that couldn't begin. */
export function tellNotStarted(service: ServiceContext, automation: AutomationRecord, error: unknown): void {
  const canvas = canvases(service.store).get(automation.canvas_id);
  if (error instanceof ServiceError && canvas) {
    tellRunFailed(service, canvas, { link: `/m/${canvas.id}`, reason: error.message });
  } else console.error(`${automation.id} can't run`, error);
}
