/*
 * Offers a menu with two choices, one's own runs or anyone's, and reports the matching filter
 * value to the parent, which holds the choice.
 */
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import type { AgentRunFilters } from "./run-search";

/**
 * The value is what the filter holds, where undefined stands for no narrowing. The id exists
 * beside it because the radio group needs a string for both choices.
 */
const runViewOptions = [
  { id: "mine", label: "Me", chipLabel: "Created by me", value: "created" },
  { id: "anyone", label: "Anyone", chipLabel: "Created by anyone", value: undefined },
] as const;

interface RunsViewFilterProps {
  readonly view: AgentRunFilters["view"];
  readonly onViewChange: (view: AgentRunFilters["view"]) => void;
}

/** Narrows the runs to one's own. */
export function RunsViewFilter({ view, onViewChange }: RunsViewFilterProps) {
  // An absent view finds the second option, since its value is undefined too. The chip is
  // therefore labelled either way, but is marked active just when a view is set.
  const current = runViewOptions.find(({ value }) => value === view);
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId="runs-view-filter-trigger"
        analyticsCategory="agent-detail"
        render={
          <FilterTriggerButton
            value={current?.chipLabel}
            active={view !== undefined}
            analyticsId="runs-view-filter-button"
            analyticsCategory="agent-detail"
          />
        }
      />
      <DropdownMenuContent align="start">
        <DropdownMenuRadioGroup value={current?.id}>
          {runViewOptions.map(({ id, label, value }) => (
            <DropdownMenuRadioItem key={id} value={id} onSelect={() => onViewChange(value)}>
              {label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
