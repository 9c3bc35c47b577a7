import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import type { AutomationRunRecord } from "../records/automation-runs";
import type { AutomationRecord } from "../records/automations";
import { canvases } from "../records/canvases";
import { people } from "../records/people";
import { type Occasion, startRun } from "./start-run";

/** Starts a run that nobody asked for. It uses the account of whoever made the automation. */
export function startByItself(
  service: ServiceContext,
  automation: AutomationRecord,
  occasion: Occasion,
): AutomationRunRecord {
  const canvas = canvases(service.store).get(automation.canvas_id);
  const creator = canvas && people(service.store).get(canvas.creator_id);
  if (!creator) throw new ServiceError(422, "Nobody is left for whom this automation could work");
  return startRun(service, automation, creator, occasion);
}
