import { useSearch } from "@tanstack/react-router";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";
import type { UsagePeriod } from "./usage-period";

/** The period that the page's address names, and what changes it. */
export function useUsagePeriod(): readonly [UsagePeriod, (period: UsagePeriod) => void] {
  const search: UsagePeriod = useSearch({ strict: false });
  const change = useChangeSearch<UsagePeriod>();
  return [
    periodOf(search),
    // A part that isn't given ends what the address said of it.
    ({ period_start, period_end }) => change({ period_start, period_end }),
  ];
}

/** Without what isn't given: it would stand in the keys under which answers are cached. */
function periodOf({ period_start, period_end }: UsagePeriod): UsagePeriod {
  return { ...(period_start && { period_start }), ...(period_end && { period_end }) };
}
