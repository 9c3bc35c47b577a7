import { useApiQuery } from "@/client/core/api/queries";
import { CardGrid } from "@/client/kit/basics/card";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { AppCard, AppCardSkeleton } from "./app-card";
import { AppsEmptyState, type AppsEmptyStateProps } from "./apps-empty-state";
import { matchingApps } from "./apps-search";

const MIN_CARD_WIDTH_PX = 300;

/** The apps of one ownership that match the search, or what stands in their place. */
export function AppsGrid(props: AppsEmptyStateProps) {
  const { ownership, query } = props;
  const list = useApiQuery("get", "/apps", { params: { query: { ownership } } });
  if (list.isPending) {
    return (
      <CardGrid role="status" aria-label="Loading apps" minCardWidth={MIN_CARD_WIDTH_PX}>
        <AppCardSkeleton />
        <AppCardSkeleton />
        <AppCardSkeleton />
      </CardGrid>
    );
  }
  if (!list.data) {
    return (
      <ErrorState
        error={list.error}
        title="Could not load apps"
        onRetry={() => void list.refetch()}
        isRetrying={list.isFetching}
        className="min-h-96"
        analyticsCategory="apps"
      />
    );
  }
  const apps = matchingApps(list.data.data, query);
  if (apps.length === 0) return <AppsEmptyState {...props} />;
  return (
    <CardGrid minCardWidth={MIN_CARD_WIDTH_PX}>
      {apps.map((app) => (
        // A frame that moves within the page loads again, but without its data: in another place it is drawn anew.
        <AppCard key={`${app.id} ${list.data.data.indexOf(app)}`} app={app} />
      ))}
    </CardGrid>
  );
}
