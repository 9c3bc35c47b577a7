import { DateTime } from "luxon";
import { useEffect, useState } from "react";
import { formatFullDateTime } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { SECOND_MS } from "@/shared/durations";

/** Far from the run the words change seldom. */
const SLOW_TICK_MS = 20_000;
/** The last minute is counted down. */
const COUNTED_SECONDS = 60;

interface NextRunCountdownProps {
  /** An ISO 8601 time. */
  readonly nextRunAt: string;
}

/** How long it is until the automation runs again. Only this part is drawn as time goes by. */
export function NextRunCountdown({ nextRunAt }: NextRunCountdownProps) {
  const [now, setNow] = useState(() => Date.now());
  const uses24HourClock = useUses24HourClock();
  const next = DateTime.fromISO(nextRunAt);
  const remaining = Math.ceil((next.toMillis() - now) / SECOND_MS);
  const tickMs = remaining > COUNTED_SECONDS ? SLOW_TICK_MS : remaining > 0 ? SECOND_MS : undefined;

  useEffect(() => {
    if (!tickMs) return undefined;
    const timer = setInterval(() => setNow(Date.now()), tickMs);
    return () => clearInterval(timer);
  }, [tickMs]);

  const isCounted = remaining > 0 && remaining <= COUNTED_SECONDS;
  return (
    <Tooltip content={formatFullDateTime(next, uses24HourClock)}>
      <span>
        Next run {isCounted ? `in ${remaining}s` : next.toRelative({ base: DateTime.fromMillis(now) })}
      </span>
    </Tooltip>
  );
}
