/*
 * Offers the choice of whose runs are listed, of which exactly one applies at a time. The default,
 * "created", is treated as no filter: it is assumed when `view` is missing, reported back as
 * undefined and leaves the chip inactive.
 */
import { useState } from "react";
import { Command, CommandGroup, CommandList } from "@/client/kit/commands/command";
import { FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";
import {
  PR_VIEW_OPTIONS,
  type PullRequestsFilters,
} from "@/client/spaces/pull-requests/pull-request-filters";

const ID = "pr-view-filter";

interface PrViewFilterProps {
  readonly view: PullRequestsFilters["view"];
  readonly onViewChange: (view: PullRequestsFilters["view"]) => void;
}

/** One's own runs, or everybody's. */
export function PrViewFilter({ view = "created", onViewChange }: PrViewFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Gives undefined for a view that isn't among the options, and the chip then has no value.
  const current = PR_VIEW_OPTIONS.find(({ value }) => value === view);
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="pull-requests"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="w-40"
      chip={{ value: current?.buttonLabel, active: view !== "created" }}
    >
      <Command label="Created by">
        <CommandList>
          <CommandGroup>
            {PR_VIEW_OPTIONS.map(({ id, label, value }) => (
              <FilterChoice
                key={id}
                value={id}
                kind="one"
                isSelected={value === view}
                onToggle={() => {
                  // Choosing "all" passes "all" on, while choosing "created" passes undefined,
                  // which the default above turns into "created" again. The popover closes at
                  // once, as there is nothing more to choose.
                  onViewChange(value === "created" ? undefined : value);
                  setIsOpen(false);
                }}
                analyticsId={`${ID}-${id}`}
              >
                {label}
              </FilterChoice>
            ))}
          </CommandGroup>
        </CommandList>
      </Command>
    </FilterPopover>
  );
}
