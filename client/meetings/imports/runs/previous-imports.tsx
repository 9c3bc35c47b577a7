/*
 * Reads the earlier imports and shows them as a list, an empty card, a loading card or an error
 * with a retry. While an import is active the query repeats itself; the read that finds none
 * active ends the polling. Providers are read separately and only add names, so the list doesn't
 * wait for them.
 */
import type { MeetingImportRun } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { EmptyCard, LoadingCard } from "@/client/meetings/imports/import-card";
import { useMeetingImportProviders } from "@/client/meetings/imports/use-meeting-import-providers";
import { isActiveRun } from "./import-run-texts";
import { MeetingImportRunsList } from "./meeting-import-runs-list";

const POLL_MS = 5000;

/** The imports so far. They are read again and again as long as one of them goes on. */
export function PreviousImports() {
  const { data, error, isFetching, refetch } = useApiQuery("get", "/meeting_imports/runs", undefined, {
    // Judged anew from the latest data: one queued or running import is enough to go on, and with
    // no data yet there is no polling.
    refetchInterval: ({ state }) => (state.data?.data.some(isActiveRun) ? POLL_MS : false),
  });
  // Data comes before the error, so a failed repeat doesn't take away a list that was already
  // read.
  if (data) return <Runs runs={data.data} />;
  if (!error) return <LoadingCard />;
  return (
    <ErrorState
      title="Failed to load meeting import runs"
      error={error}
      onRetry={() => void refetch()}
      isRetrying={isFetching}
      analyticsCategory="meeting-import-runs-error-state"
    />
  );
}

function Runs({ runs }: { readonly runs: readonly MeetingImportRun[] }) {
  const use24h = useUses24HourClock();
  // Until the providers arrive, or if they can't be read, the map is empty and the rows show ids.
  const { providers = [] } = useMeetingImportProviders();
  const providersById = new Map(providers.map((provider) => [provider.id, provider]));
  if (runs.length > 0) return <MeetingImportRunsList {...{ runs, providersById, use24h }} />;
  return (
    <EmptyCard
      icon="IconArrowsRepeatCircle"
      title="No imports yet"
      description="Completed and failed meeting imports will appear here."
    />
  );
}
