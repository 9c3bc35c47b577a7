import type { Store } from "../store/store";
import { automations } from "./automations";
import { canvases } from "./canvases";
import { notedToKeepToItself, storedPolicy } from "./restrictions";

/**
 * Whether an automation's runs open no canvas but its own: so it is where people have chosen "No access" for everything.
 * Where an automation runs as its creator the service sets that, for their connected apps, and nobody has chosen it.
 */
export function keepsToItself(store: Store, automationId: string): boolean {
  if (storedPolicy(store, automationId)?.default_access !== "no_access") return false;
  const noted = notedToKeepToItself(store, automationId);
  if (noted !== undefined) return noted;
  const automation = automations(store).get(automationId);
  const canvas = automation && canvases(store).get(automation.canvas_id);
  return !canvas || automation.run_as_user_id !== canvas.creator_id;
}
