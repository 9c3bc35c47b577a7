import { useNavigate, useSearch } from "@tanstack/react-router";
import type { UsagePeriod } from "./usage-period";

/** The period that the page's address names, and what changes it. */
export function useUsagePeriod(): readonly [UsagePeriod, (period: UsagePeriod) => void] {
  const search: UsagePeriod = useSearch({ strict: false });
  const navigate = useNavigate();
  const setPeriod = ({ period_start, period_end }: UsagePeriod) =>
    void navigate({
      to: ".",
      search: (current: object) => ({ ...current, period_start, period_end }),
      hash: true,
      // The way back leads out of the page, not through its periods.
      replace: true,
    } as never);
  return [periodOf(search), setPeriod];
}

/** Without what isn't given: it would stand in the keys under which answers are cached. */
function periodOf({ period_start, period_end }: UsagePeriod): UsagePeriod {
  return { ...(period_start && { period_start }), ...(period_end && { period_end }) };
}
