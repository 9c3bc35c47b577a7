import type { Canvas } from "@/api/types";
import { nextScheduledRun } from "@/client/automations/shared/next-scheduled-run";

/** As whom an automation's runs work, unless they work as whoever starts them. */
export function getRunAsLabel({ prompt_blueprint, creator }: Canvas): string | undefined {
  const runAs = prompt_blueprint?.run_as_user;
  if (!runAs) return undefined;
  return runAs.id === creator?.id ? "Runs as creator" : `Runs as ${runAs.full_name || "bot"}`;
}

/**
 * When an automation runs next, if a schedule says so. One that was just turned on or off shows that at once: only its
 * definition changes then, not what the list was told besides.
 */
export function nextRunOf({ prompt_blueprint, next_run_at }: Canvas): string | undefined {
  if (!prompt_blueprint?.enabled) return undefined;
  return next_run_at ?? nextScheduledRun(prompt_blueprint);
}
