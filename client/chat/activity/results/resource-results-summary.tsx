/*
 * Folds the query results among a list of events into one toggle line with a count and source
 * icons, above a panel that starts closed. The events are grouped once per render, and the count,
 * the icons and the panel all read those same groups, so they agree with each other. The label and
 * countOnly props change how the line and the panel's frame look, not what is counted.
 */
import { useId, useState } from "react";
import { ToggleLine } from "@/client/chat/activity/steps/toggle-line";
import { WorkLabel } from "@/client/chat/activity/steps/work-label";
import type { ResourceEvent } from "@/client/chat/store/chat-state";
import { pluralize } from "@/client/core/format/words";
import { cn } from "@/client/kit/cn";
import { ResourceSourceIcon } from "@/client/kit/icons/resource-source-icon";
import { groupResourceResults, shownResultCount } from "./resource-results";
import { ResourceResultsPanel } from "./resource-results-panel";

/**
 * Sources past the fourth get no icon here but still count toward the total. The groups come
 * largest first, so the icons stand for the sources with the most results.
 */
const SHOWN_ICONS = 4;

interface ResourceResultsSummaryProps {
  readonly events: readonly ResourceEvent[];
  /** The label of the step that found the results. */
  readonly label?: string;
  readonly isRunning?: boolean;
  /**
   * Shows the bare number. The accessible name then carries the uncapped total with its noun: 120
   * results show as "99+" and are read as "120 results".
   */
  readonly countOnly?: boolean;
}

/** Tells how many results a tool found and in which systems; it opens to the results. */
export function ResourceResultsSummary({
  events,
  label,
  isRunning = false,
  countOnly = false,
}: ResourceResultsSummaryProps) {
  const [isOpen, setIsOpen] = useState(false);
  const panelId = useId();
  const [first, ...others] = groupResourceResults(events);
  // Without a group there is nothing to open, so the label stands alone without a toggle. The
  // hooks have to stay above this return, because React needs the same hooks on every render.
  if (!first) return label ? <WorkLabel isRunning={isRunning}>{label}</WorkLabel> : null;

  const groups = [first, ...others] as const;
  const total = groups.reduce((sum, { count }) => sum + count, 0);
  const results = pluralize("result", total);
  const isCompact = countOnly || label !== undefined;
  const count = shownResultCount(total);
  return (
    <div className="min-w-0">
      <ToggleLine
        expanded={isOpen}
        controls={panelId}
        onToggle={() => setIsOpen(!isOpen)}
        analyticsId="toggle-resource-results"
        aria-label={countOnly ? `${total} ${results}` : undefined}
        className={isCompact ? undefined : "font-medium text-foreground"}
      >
        {label !== undefined && <WorkLabel isRunning={isRunning}>{label}</WorkLabel>}
        <span className="shrink-0 tabular-nums">
          {countOnly ? count : label === undefined ? `${count} ${results}` : `(${count})`}
        </span>
        <span className="ml-0.5 flex shrink-0 gap-1">
          {groups.slice(0, SHOWN_ICONS).map(({ source, iconUrl }) => (
            <ResourceSourceIcon key={source} source={source} iconUrl={iconUrl} />
          ))}
        </span>
      </ToggleLine>
      <div
        id={panelId}
        hidden={!isOpen}
        className={cn(
          "mt-1.5",
          isCompact ? "rounded-md border border-border p-1.5" : "border-border border-l pl-3",
        )}
      >
        {isOpen && <ResourceResultsPanel groups={groups} />}
      </div>
    </div>
  );
}
