import { useSession } from "./session";

/** Whether the viewer reads times in 24 hours; people who never chose do. */
export function useUses24HourClock(): boolean {
  return useSession().user?.use_24h_clock ?? true;
}
