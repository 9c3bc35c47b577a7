import { formatCompactDuration } from "@/client/automations/runs/run-duration";
import { Card } from "@/client/kit/basics/card";
import { cn } from "@/client/kit/cn";
import { RunDurationChart } from "./run-duration-chart";
import type { AgentRunHealth } from "./run-health";

interface AvgDurationCardProps extends Pick<AgentRunHealth, "avgDurationMs" | "durationEvents"> {
  readonly isKnown: boolean;
  readonly className?: string;
}

/** How long the runs that succeeded took. */
export function AvgDurationCard({ avgDurationMs, durationEvents, isKnown, className }: AvgDurationCardProps) {
  return (
    <Card
      render={<section />}
      aria-label="Average duration"
      // Over its neighbours while the chart tells of a run.
      className={cn("pb-0 focus-within:z-1 hover:z-1", className)}
    >
      <h2 className="font-medium text-secondary-foreground text-xs">Avg duration</h2>
      {avgDurationMs === null ? (
        isKnown && <p className="mt-1 pb-3 text-muted-foreground">No succeeded runs yet</p>
      ) : (
        <>
          <Duration text={formatCompactDuration(avgDurationMs)} />
          {/* From edge to edge of the card. */}
          <div className="-mx-3 mt-auto">
            <RunDurationChart events={durationEvents.toReversed()} />
          </div>
        </>
      )}
    </Card>
  );
}

function Duration({ text }: { readonly text: string }) {
  const [, amount = text, rest = ""] = text.match(/^(\d+)(.*)$/) ?? [];
  return (
    // The chart leaves as much free above its line.
    <p className="mt-1 -mb-1.5 flex items-baseline gap-1 tabular-nums">
      <span className="font-medium text-xl">{amount}</span>
      {rest && <span className="text-secondary-foreground">{rest.trim()}</span>}
    </p>
  );
}
