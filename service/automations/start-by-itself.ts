import type { ServiceContext } from "../context";
import type { AutomationRunRecord } from "../records/automation-runs";
import type { AutomationRecord } from "../records/automations";
import { canvases } from "../records/canvases";
import { people } from "../records/people";
import { tellNotStarted } from "./failed-runs";
import { type Occasion, startRun } from "./start-run";

/**
 * Starts a run that nobody asked for. It uses the account of whoever made the automation, who hears of it when the run
 * can't begin.
 */
export function startByItself(
  service: ServiceContext,
  automation: AutomationRecord,
  occasion: Occasion,
): AutomationRunRecord | undefined {
  const canvas = canvases(service.store).get(automation.canvas_id);
  const creator = canvas && people(service.store).get(canvas.creator_id);
  if (!creator) return undefined;
  try {
    return startRun(service, automation, creator, occasion);
  } catch (error) {
    tellNotStarted(service, automation, error);
    return undefined;
  }
}
