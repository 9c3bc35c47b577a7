/*
 * Lets people pick the run states to list, in a popover with a search field. The chosen states
 * belong to the parent; just whether the popover is open is kept here. One test, whether a
 * selection narrows anything, decides what is reported, what the chip shows and whether the
 * selection can be cleared. No state and all states therefore look the same and are both reported
 * as undefined.
 */
import { useState } from "react";
import type { AgentRunStatus } from "@/api/types";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandList,
} from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";
import { toggled } from "@/client/kit/filters/selections";
import { runStatusOptions } from "./run-search";
import { runStatusLabel } from "./run-status";

const ID = "runs-status-filter";

interface RunsStatusFilterProps {
  readonly selectedStatuses: readonly AgentRunStatus[];
  /** Nothing: runs in every state. */
  readonly onStatusesChange: (statuses: readonly AgentRunStatus[] | undefined) => void;
}

/** Narrows the runs to some states. All of them together narrow nothing. */
export function RunsStatusFilter({ selectedStatuses, onStatusesChange }: RunsStatusFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // True for one to four of the five options. Zero and five both mean that runs in every state are
  // wanted.
  const isNarrowing = (statuses: readonly AgentRunStatus[]) =>
    statuses.length > 0 && statuses.length < runStatusOptions.length;
  // Works out the next selection from the props, so a second toggle builds on the first once the
  // parent has passed the new selection back.
  const toggle = (status: AgentRunStatus) => {
    const statuses = toggled(selectedStatuses, status);
    // With four states chosen, ticking the fifth gives five, which is reported as undefined: the
    // filter goes away and the ticks with it. Unticking the last one ends the same way.
    onStatusesChange(isNarrowing(statuses) ? statuses : undefined);
  };
  // The chip takes its names from runStatusLabel and not from the options, so a cancelled state
  // that came with a link is still named. Choices have their label as value, so that the search
  // goes by what people read.
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="agent-detail"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="w-56"
      chip={{
        label: "Status",
        prefix: "Status:",
        value: isNarrowing(selectedStatuses) ? selectedStatuses.map(runStatusLabel).join(", ") : undefined,
        truncateValue: true,
      }}
    >
      <Command label="Statuses">
        <CommandInput placeholder="Search statuses..." />
        <CommandList>
          <CommandEmpty>No statuses found</CommandEmpty>
          <CommandGroup>
            {runStatusOptions.map(({ value, label }) => (
              <FilterChoice
                key={value}
                value={label}
                isSelected={selectedStatuses.includes(value)}
                onToggle={() => toggle(value)}
                analyticsId={`${ID}-item-${value}`}
              >
                {label}
              </FilterChoice>
            ))}
          </CommandGroup>
        </CommandList>
        {isNarrowing(selectedStatuses) && (
          <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => onStatusesChange(undefined)} />
        )}
      </Command>
    </FilterPopover>
  );
}
