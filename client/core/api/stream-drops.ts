import { systemClock } from "@/shared/clock";
import { env } from "@/shared/env/page-env";
import { fetchStream } from "./stream-socket";

/**
 * Simulated connection losses, to try how live views recover. They happen only where the environment record asks for
 * them, and one outage holds for every stream of the page.
 */
let outageEndsAt = 0;

const DEFAULT_OUTAGE_MS = 30_000;

/** Fails instead of a message when its connection is to be lost. */
export function dropMessage(): void {
  if (Math.random() >= dropProbability()) return;
  const duration = numberOf(env.SSE_OUTAGE_DURATION_MS);
  outageEndsAt = systemClock.now() + (Number.isFinite(duration) ? duration : DEFAULT_OUTAGE_MS);
  throw networkError();
}

export async function droppableFetch(request: Request): Promise<Response> {
  if (dropProbability() > 0 && systemClock.now() < outageEndsAt) throw networkError();
  return fetchStream(request);
}

function dropProbability(): number {
  const probability = numberOf(env.SSE_DROP_PROBABILITY);
  return Number.isFinite(probability) && probability > 0 ? probability : 0;
}

/** What somebody has typed into an override is text. */
function numberOf(value: number | string): number {
  return Number.parseFloat(String(value));
}

function networkError(): TypeError {
  return new TypeError("network error");
}
