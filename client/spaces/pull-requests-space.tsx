import { useNavigate, useSearch } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { SpacePage } from "@/client/spaces/page/space-page";
import type { PullRequestsFilters } from "@/client/spaces/pull-requests/pull-request-filters";
import { PullRequestsList } from "@/client/spaces/pull-requests/pull-requests-list";
import { SPACE_DESTINATIONS } from "./space-destinations";

const TITLE = "Pull requests";

/** What coding agents wrote, narrowed and sorted as the address says. */
export function PullRequestsSpace() {
  usePageTitle(TITLE);
  const navigate = useNavigate();
  const filters: PullRequestsFilters = useSearch({ strict: false });
  const { to, icon } = SPACE_DESTINATIONS.pull_requests;
  return (
    <SpacePage spaceKey="pull_requests" icon={icon} title={TITLE}>
      <PullRequestsList
        filters={filters}
        // They change in place: the way back leads out of the page.
        onFiltersChange={(search) => void navigate({ to, search, replace: true } as never)}
      />
    </SpacePage>
  );
}
