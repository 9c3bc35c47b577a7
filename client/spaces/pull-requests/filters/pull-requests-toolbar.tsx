/*
 * Lays out the controls that narrow and sort the pull requests, and turns what each reports into a
 * change of the shared filters. It keeps no state: controls show what `filters` says, and every
 * change goes to the caller. The button that clears everything appears only while `isNarrowed`
 * finds something to clear.
 */
import { Button } from "@/client/kit/buttons/button";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption } from "@/client/kit/table/sort-options";
import { DateRangeFilter } from "@/client/library/controls/date-range/date-range-filter";
import {
  isNarrowed,
  PR_SORT_OPTIONS,
  type PullRequestsFilters,
  withoutFilters,
} from "@/client/spaces/pull-requests/pull-request-filters";
import { PrStateFilter } from "./pr-state-filter";
import { PrViewFilter } from "./pr-view-filter";

const CATEGORY = "pull-requests";

interface PullRequestsToolbarProps {
  readonly filters: PullRequestsFilters;
  /**
   * Receives only the keys that one control touched, so the caller has to merge them into the
   * rest. A key set to undefined means that this filter goes.
   */
  readonly onChange: (change: PullRequestsFilters) => void;
  /**
   * Receives a complete set that takes the place of the old one.
   */
  readonly onReplace: (filters: PullRequestsFilters) => void;
}

/** Narrows and sorts the list of pull requests. */
export function PullRequestsToolbar({ filters, onChange, onReplace }: PullRequestsToolbarProps) {
  // In the sort menu, "newest" is the default and is sent as two undefined keys; other options
  // send their field and direction. Both keys always go together, so no direction is left over
  // from an earlier choice.
  return (
    <ListToolbar
      end={
        <SortMenu
          options={PR_SORT_OPTIONS}
          value={currentSortOption(PR_SORT_OPTIONS, filters)}
          onValueChange={({ id, sort_by, sort_direction }) =>
            onChange(
              id === "newest"
                ? { sort_by: undefined, sort_direction: undefined }
                : { sort_by, sort_direction },
            )
          }
          analyticsIdPrefix="pr"
          analyticsCategory={CATEGORY}
        />
      }
    >
      <PrViewFilter view={filters.view} onViewChange={(view) => onChange({ view })} />
      <PrStateFilter filters={filters} onStatesChange={(pr_state) => onChange({ pr_state })} />
      <DateRangeFilter
        from={filters.created_at_from}
        to={filters.created_at_to}
        showsDays
        onChange={({ from, to }) => onChange({ created_at_from: from, created_at_to: to })}
        analyticsIdPrefix="pr-date-filter"
        analyticsCategory={CATEGORY}
      />
      {isNarrowed(filters) && (
        <Button
          variant="ghost"
          size="compact"
          analyticsId="pull-requests-clear-all-filters"
          analyticsCategory={CATEGORY}
          onClick={() => onReplace(withoutFilters(filters))}
        >
          Clear all
        </Button>
      )}
    </ListToolbar>
  );
}
