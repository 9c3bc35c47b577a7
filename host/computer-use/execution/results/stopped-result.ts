/*
 * Chooses among three results by how far the job had come when it was stopped: the action had
 * finished, it may have taken effect, or there is nothing to report but the stop.
 */
import type { ComputerUseResult } from "@/api/types";
import type { ComputerUseJob } from "@/host/computer-use/service/computer-use-job";
import { failedResult, uncertainResult } from "./failed-result";

const STOPPED = "computer_use_stopped";

/** What the assistant reads of a request that was stopped: as much as is certain by then. */
export function stoppedResult({ actionResult, wasDispatched, readOnly }: ComputerUseJob): ComputerUseResult {
  // The action's own result stands, whether it went well or not. Only a capture that is still
  // missing is filled in with the stop.
  if (actionResult) {
    const capture = failedResult(STOPPED, "Control was stopped before the state capture finished.");
    return { ...actionResult, capture: actionResult.capture ?? capture };
  }
  // An operation that only reads leaves nothing uncertain, so it gets the plain answer below even
  // after it was sent.
  if (wasDispatched && !readOnly) {
    return uncertainResult(
      "computer_use_stopped_outcome_uncertain",
      "Control was stopped while the action was in progress. It may have completed; observe the current state before deciding whether to retry.",
    );
  }
  return failedResult(STOPPED, "The user stopped Computer Use.");
}
