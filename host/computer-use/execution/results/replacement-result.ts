import type { ComputerUseResult } from "@/api/types";

/** The service takes no more at once, or didn't like what it got. Everything else it would refuse again. */
const REPLACEABLE_STATUSES = [400, 413, 422];

/** What is left to say when the service refused a result: how it went, without what may have been the trouble. */
export function replacementResult(refused: ComputerUseResult, status: number): ComputerUseResult | null {
  return REPLACEABLE_STATUSES.includes(status) ? withoutContent(refused) : null;
}

function withoutContent(result: ComputerUseResult): ComputerUseResult {
  return {
    ...result,
    text: "The result was left out because the service did not accept it. Observe the current state before you go on.",
    images: [],
    structured: null,
    degraded: true,
    capture: result.capture && withoutContent(result.capture),
  };
}
