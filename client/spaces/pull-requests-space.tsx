/*
 * Joins the address to the pull requests list: filters are read from the search parameters, and a
 * change in the list is written back there, from where it returns as new filters. The component
 * keeps no copy, so a reload or a shared address gives the same view.
 */
import { useSearch } from "@tanstack/react-router";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { SpacePage } from "@/client/spaces/page/space-page";
import type { PullRequestsFilters } from "@/client/spaces/pull-requests/pull-request-filters";
import { PullRequestsList } from "@/client/spaces/pull-requests/pull-requests-list";
import { SPACE_DESTINATIONS } from "./space-destinations";

const TITLE = "Pull requests";

/** What coding agents wrote, narrowed and sorted as the address says. */
export function PullRequestsSpace() {
  usePageTitle(TITLE);
  const change = useChangeSearch<PullRequestsFilters>();
  // With `strict: false` no route is named, so the annotation states the expected shape and checks
  // nothing at run time.
  const filters: PullRequestsFilters = useSearch({ strict: false });
  const { icon } = SPACE_DESTINATIONS.pull_requests;
  return (
    <SpacePage spaceKey="pull_requests" icon={icon} title={TITLE}>
      <PullRequestsList filters={filters} onFiltersChange={(next) => change(() => next)} />
    </SpacePage>
  );
}
