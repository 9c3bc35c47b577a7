/*
 * Lays out the controls that narrow and sort the list of runs. It keeps no state: the current
 * filters come in, and every control reports a change through the one callback, which the owner
 * has to bring back as new filters before anything here looks different. A change names just the
 * keys that its control is in charge of, so the status control says nothing about dates or order.
 * The button that clears everything is there while some filter is active.
 */
import { Button } from "@/client/kit/buttons/button";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption } from "@/client/kit/table/sort-options";
import { DateRangeFilter } from "@/client/library/controls/date-range/date-range-filter";
import { hasActiveFilter, NO_FILTERS, runSortOptions, sortChange } from "./run-filters";
import type { AgentRunFilters } from "./run-search";
import { RunsStatusFilter } from "./runs-status-filter";
import { RunsViewFilter } from "./runs-view-filter";

interface RunsFilterBarProps {
  /** Where the page itself is called so, only screen readers need it. */
  readonly isHeadingHidden: boolean;
  readonly filters: AgentRunFilters;
  /**
   * Gets a partial change, not the whole set of filters. A key that is present with undefined,
   * such as the view for anyone's runs, means that this filter is dropped, so whoever merges
   * changes must not skip undefined values.
   */
  readonly onFiltersChange: (change: AgentRunFilters) => void;
}

/** The head of the list of runs: narrows and sorts it. */
export function RunsFilterBar({ isHeadingHidden, filters, onFiltersChange }: RunsFilterBarProps) {
  // Without a status in the address the list is empty, which the status control reads as no
  // narrowing.
  const { status = [], created_at_from, created_at_to, view } = filters;
  // Both ends of the date range travel in one change, so clearing or moving the range can't leave
  // an old end beside a new one.
  return (
    <ListToolbar
      className="px-0"
      end={
        <SortMenu
          options={runSortOptions}
          value={currentSortOption(runSortOptions, filters)}
          onValueChange={(option) => onFiltersChange(sortChange(option))}
          analyticsIdPrefix="runs"
          analyticsCategory="agent-detail"
          labelClassName="max-sm:hidden"
        />
      }
    >
      <h2 className={isHeadingHidden ? "sr-only" : "mr-1.5 font-medium text-sm"}>Runs</h2>
      <RunsViewFilter view={view} onViewChange={(next) => onFiltersChange({ view: next })} />
      <RunsStatusFilter
        selectedStatuses={status}
        onStatusesChange={(statuses) => onFiltersChange({ status: statuses })}
      />
      <DateRangeFilter
        from={created_at_from}
        to={created_at_to}
        showsDays
        onChange={({ from, to }) => onFiltersChange({ created_at_from: from, created_at_to: to })}
        analyticsIdPrefix="runs-date-filter"
        analyticsCategory="agent-detail"
      />
      {hasActiveFilter(filters) && (
        <Button
          variant="ghost"
          size="compact"
          analyticsId="agent-detail-runs-clear-all-filters"
          analyticsCategory="agent-detail"
          onClick={() => onFiltersChange(NO_FILTERS)}
        >
          Clear all
        </Button>
      )}
    </ListToolbar>
  );
}
