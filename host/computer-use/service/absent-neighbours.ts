import type { ComputerUseResult } from "@/api/types";
import type { ControlOverlay, RequestExecution } from "./computer-use-neighbours";

/** What holds where a build leaves these rooms out: the assistant is told that nothing can be done here. */
export const absentExecution: RequestExecution = {
  executeClaimedRequest: async () => unavailable,
  stoppedResult: () => unavailable,
  unavailableResult: () => unavailable,
  replacementResult: () => null,
};

export const absentOverlay: ControlOverlay = {
  update() {},
  ensureReady: async () => false,
  setPreview() {},
};

const unavailable: ComputerUseResult = {
  text: "Korvel could not start Computer Use on this computer.",
  images: [],
  structured: null,
  is_error: true,
  error_code: "computer_use_unavailable",
  outcome_uncertain: false,
  degraded: false,
  capture: null,
};
