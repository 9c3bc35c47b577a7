import type { ComputerUseResult } from "@/api/types";

/** What the assistant reads of an operation that this client refused or couldn't finish. */
export function failedResult(code: string, text: string): ComputerUseResult {
  return {
    text,
    images: [],
    structured: null,
    is_error: true,
    error_code: code,
    outcome_uncertain: false,
    degraded: false,
    capture: null,
  };
}

/** It may have taken effect all the same. */
export function uncertainResult(code: string, text: string): ComputerUseResult {
  return { ...failedResult(code, text), outcome_uncertain: true };
}

export function unavailableOperation(operation: string): ComputerUseResult {
  return failedResult(
    "operation_unavailable",
    `${operation} is not available through Korvel. Use the operations in the catalog.`,
  );
}

export function expiredResult(): ComputerUseResult {
  return failedResult(
    "computer_use_deadline_expired",
    "The time for this Computer Use action was over before it could start. Observe the current state, then try again.",
  );
}
