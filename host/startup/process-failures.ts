import type { Log } from "@/host/logging/log";
import type { Dialogs } from "@/host/platform/platform";
import { isDiskFullError } from "@/shared/errors/network-error";

/** Takes the failures that only the user can mend and says what to do; answers false for every other one. */
export function createProcessFailureHandler(dialogs: Dialogs, log: Log) {
  let isTold = false;
  return function handleProcessFailure(label: string, failure: unknown): boolean {
    if (!isDiskFullError(failure)) return false;
    log.warn("The disk is full", { label });
    // Every write fails from now on; one dialog says it all.
    if (!isTold) {
      void dialogs.showMessage({
        type: "warning",
        message: "Your disk is full",
        detail: "Korvel can't save your settings. Free some disk space, then restart Korvel.",
      });
    }
    isTold = true;
    return true;
  };
}
