/*
 * Loads the shares of the signed-in person, picks the one whose id is the connection's and hands
 * it to `ReceivedShareView`. The order of the checks decides what shows: the share, then an error
 * with a retry, then a note that it is gone, and otherwise a placeholder.
 */
import type { Connection } from "@/api/types";
import { ReceivedShareView } from "@/client/connections/sharing/received/received-share-view";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Skeleton } from "@/client/kit/feedback/skeleton";

interface ReceivedConnectionProps {
  readonly connection: Connection;
  readonly onNavigateAway?: (() => void) | undefined;
}

/** What somebody else lets the person do with a connection, which they add here and remove. */
export function ReceivedConnection({ connection, onNavigateAway }: ReceivedConnectionProps) {
  const { user } = useSession();
  // Disabled until the session has a user, so no request goes out without one.
  const { data, error, refetch, isFetching } = useApiQuery(
    "get",
    "/users/{user_id}/connection_shares",
    { params: { path: { user_id: user?.id ?? "" } } },
    { enabled: user !== null },
  );
  const share = data?.data.find(({ id }) => id === connection.id);
  // Comes before the error, so a share that is at hand stays visible even if an error is set as
  // well.
  if (share) return <ReceivedShareView share={share} onNavigateAway={onNavigateAway} />;
  if (error) {
    return (
      <ErrorState
        title="Failed to load what is shared"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="received-connection"
      />
    );
  }
  // The list has loaded but holds no such id.
  if (data) return <p className="text-secondary-foreground text-sm">This isn't shared with you any more.</p>;
  // Fades in only after 300 ms, so a quick answer replaces it before it is seen.
  return (
    <div className="flex flex-col gap-3 transition-opacity delay-300 starting:opacity-0">
      <Skeleton className="h-5 w-40" />
      <Skeleton className="h-4 w-full" />
      <Skeleton className="h-8 w-16" />
    </div>
  );
}
