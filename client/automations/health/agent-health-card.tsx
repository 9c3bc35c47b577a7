/*
 * Draws the success rate and the strip of recent runs from figures its caller has already counted;
 * the colour of the rate is decided here. The runs come newest first and a reversed copy goes to
 * the strip, so the newest mark stands at the right end. An empty window leaves the rate and the
 * strip out altogether.
 */
import { Card } from "@/client/kit/basics/card";
import { cn } from "@/client/kit/cn";
import type { AgentRunHealth } from "./run-health";
import { RunStatusStrip } from "./run-status-strip";

/** From which rate on a colour holds, in percent. */
const GOOD_RATE = 90;
const FAIR_RATE = 70;

interface AgentHealthCardProps
  extends Pick<
    AgentRunHealth,
    "windowSize" | "windowRuns" | "successRate" | "succeededCount" | "activeCount"
  > {
  readonly failedCount: number;
  /**
   * Tells an empty window from one not yet known: with windowSize 0 and this false, the card shows
   * its heading alone instead of claiming that there are no runs.
   */
  readonly isKnown: boolean;
  readonly className?: string;
}

/** How many of an automation's last runs went well. */
export function AgentHealthCard({
  windowSize,
  windowRuns,
  successRate,
  succeededCount,
  failedCount,
  activeCount,
  isKnown,
  className,
}: AgentHealthCardProps) {
  return (
    <Card render={<section />} aria-label="Health" className={className}>
      <h2 className="font-medium text-secondary-foreground text-xs">Health · Last 20 runs</h2>
      {windowSize === 0 ? (
        isKnown && <p className="mt-1 text-muted-foreground">No runs yet</p>
      ) : (
        <>
          <p className="mt-1 flex items-baseline gap-1.5">
            <span className={cn("font-medium text-xl tabular-nums", rateColor(successRate))}>
              {successRate === null ? "–" : `${successRate}%`}
            </span>
            <span className="text-secondary-foreground">success rate</span>
          </p>
          <div className="mt-auto pt-1.5">
            <RunStatusStrip runs={windowRuns.toReversed()} />
            <p className="mt-1 flex justify-between text-secondary-foreground text-xs tabular-nums">
              <span>
                {succeededCount} succeeded{activeCount > 0 && ` · ${activeCount} running`}
              </span>
              <span>{failedCount} failed</span>
            </p>
          </div>
        </>
      )}
    </Card>
  );
}

/**
 * Both limits belong to the better colour: 90 is success, 89 and 70 are warning, 69 is
 * destructive. Null is tested first, since a comparison would treat it as 0 and colour it like a
 * failure.
 */
function rateColor(rate: number | null): string {
  if (rate === null) return "text-muted-foreground";
  if (rate >= GOOD_RATE) return "text-success";
  return rate >= FAIR_RATE ? "text-warning" : "text-destructive";
}
