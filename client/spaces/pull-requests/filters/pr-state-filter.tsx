/*
 * Offers the pull request states as a list in which several can be chosen. The choice itself lives
 * with the caller: each toggle computes the next states from the current filters and hands them
 * up, and the ticks follow when new filters come back. Only whether the popover is open is kept
 * here.
 */
import { useState } from "react";
import { Command, CommandGroup, CommandList } from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";
import {
  DEFAULT_PR_STATES,
  describeStates,
  PR_STATE_OPTIONS,
  type PullRequestsFilters,
  withToggledState,
} from "@/client/spaces/pull-requests/pull-request-filters";

const ID = "pull-requests-state-filter";

interface PrStateFilterProps {
  readonly filters: PullRequestsFilters;
  /**
   * Undefined stands for the default states and not for an empty choice.
   */
  readonly onStatesChange: (states: PullRequestsFilters["pr_state"]) => void;
}

/** Narrows the list to pull requests in some states. */
export function PrStateFilter({ filters, onStatesChange }: PrStateFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // An absent filter shows the default states as ticked, so what the user sees matches what
  // applies.
  const { pr_state = DEFAULT_PR_STATES } = filters;
  // Used for the chip's text and also as its description, since the fixed `aria-label` hides the
  // visible value from screen readers.
  const value = describeStates(filters);
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="pull-requests"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="w-44"
      chip={{
        label: "Status",
        prefix: "Status:",
        value,
        truncateValue: true,
        "aria-label": "Status filter",
        "aria-description": value,
      }}
    >
      <Command label="Statuses">
        <CommandList>
          <CommandGroup>
            {PR_STATE_OPTIONS.map((option) => (
              <FilterChoice
                key={option.value}
                value={option.value}
                isSelected={pr_state.includes(option.value)}
                onToggle={() => onStatesChange(withToggledState(filters, option.value))}
                analyticsId={`${ID}-item-${option.value}`}
              >
                {option.label}
              </FilterChoice>
            ))}
          </CommandGroup>
        </CommandList>
        <ClearSelections
          analyticsId={`${ID}-clear-all`}
          onClear={() => {
            // Drops the filter instead of writing out the defaults. Unlike a toggle, which leaves
            // the popover open for more choices, this closes it.
            onStatesChange(undefined);
            setIsOpen(false);
          }}
        >
          Reset to default
        </ClearSelections>
      </Command>
    </FilterPopover>
  );
}
