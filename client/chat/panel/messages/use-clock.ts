import { useNowMs } from "@/client/chat/activity/use-now-ms";

/** Texts such as "2 minutes ago" needn't be drawn each second. */
const STEP_MS = 10_000;

/** The time in epoch milliseconds, the same for all rows. */
export function useClock(): number {
  return useNowMs(true, STEP_MS);
}
