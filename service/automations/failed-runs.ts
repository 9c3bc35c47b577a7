import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { type AutomationRecord, automations } from "../records/automations";
import { tellRunFailed } from "../records/canvas-notices";
import { canvases } from "../records/canvases";
import { onRunEnd } from "./run-ends";

/** Whoever made an automation hears when a run fails that nobody has started. Answers what ends it. */
export function watchFailedRuns(service: ServiceContext): () => void {
  const { store } = service;
  return onRunEnd(store, (run, end) => {
    if (end !== "failed" || run.invoked_by !== null) return;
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
