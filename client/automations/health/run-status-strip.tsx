/*
 * Draws a row of equally wide marks, whose colour and wording come from toRunStripState. The order
 * is the caller's, and the last run in it has a special part: its mark is the one that the Tab key
 * reaches. The same text serves a mark as tooltip and as accessible name, since the mark itself
 * holds no words.
 */
import type { BlueprintRun } from "@/client/automations/runs/run-status";
import { formatDateParts } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type RunStripState, toRunStripState } from "./run-health";

/**
 * Typed by the union of states, so a state added to RunStripState without a colour here fails the
 * type check.
 */
const MARKS: Readonly<Record<RunStripState["state"], string>> = {
  success: "bg-success",
  failed: "bg-destructive",
  active: "animate-pulse bg-muted-foreground motion-reduce:animate-none",
  cancelled: "bg-muted-foreground/40",
  unknown: "bg-muted-foreground/20",
};

/** One mark a run, in the given order; each leads to its run. */
export function RunStatusStrip({ runs }: { readonly runs: readonly BlueprintRun[] }) {
  return (
    <div className="flex gap-1">
      {runs.map((run, place) => (
        <RunStripCell key={run.id} run={run} isLast={place === runs.length - 1} />
      ))}
    </div>
  );
}

interface RunStripCellProps {
  readonly run: BlueprintRun;
  /**
   * AgentHealthCard hands the runs over oldest first, so there the last one is the newest run.
   */
  readonly isLast: boolean;
}

function RunStripCell({ run, isLast }: RunStripCellProps) {
  const { state, label } = toRunStripState(run);
  // The hook sits inside the expression but still runs on each render, as hooks must. A run
  // without created_at passes an empty string to the formatter.
  const text = `${formatDateParts(run.created_at ?? "", useUses24HourClock()).timeText} · ${label}`;
  return (
    <Tooltip content={text} delay={0}>
      <AppLink
        unstyled
        to="/m/$canvasId"
        params={{ canvasId: run.id }}
        data-tab-title={run.title || "Untitled run"}
        aria-label={text}
        // People who go through the page with the Tab key find all of them again in the list of runs.
        tabIndex={isLast ? undefined : -1}
        analyticsId="agent-detail-status-strip-run"
        analyticsCategory="agent-detail"
        className="group/mark flex h-3 min-w-0 flex-1 items-center rounded-sm"
      >
        <span
          className={cn(
            "forced-color-adjust-none h-1 w-full rounded-full transition-transform group-hover/mark:scale-y-110",
            MARKS[state],
          )}
        />
      </AppLink>
    </Tooltip>
  );
}
