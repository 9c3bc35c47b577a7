import { QueryClient, replaceEqualDeep } from "@tanstack/react-query";
import type { orgConnectionsQuery } from "./connection-queries";
import { CONNECT_POLL_INTERVAL_MS } from "./pending-connects";

/** Of either list: they differ in their records alone, which nobody looks into here. */
type ConnectionListQuery = typeof orgConnectionsQuery;

interface Polling {
  views: number;
  isAsking: boolean;
  readonly timer: ReturnType<typeof setInterval>;
}

const pollings = new Map<ConnectionListQuery, Polling>();

/** Asks beside the window's cache: every view of a list would hear of each question there, and of an answer without news. */
const questions = new QueryClient({
  defaultOptions: { queries: { retry: false, networkMode: "always", gcTime: 0 } },
});

/** Reads a list again and again while somebody waits for news, once a turn for all of them. Gives the end of the wait. */
export function pollConnections(query: ConnectionListQuery, queryClient: QueryClient): () => void {
  const polling = pollings.get(query) ?? startPolling(query, queryClient);
  polling.views++;
  return () => {
    polling.views--;
    if (polling.views > 0) return;
    clearInterval(polling.timer);
    pollings.delete(query);
  };
}

function startPolling(query: ConnectionListQuery, queryClient: QueryClient): Polling {
  const ask = async () => {
    // A slow service isn't asked twice at a time.
    if (polling.isAsking) return;
    polling.isAsking = true;
    await lookForNews(query, queryClient);
    polling.isAsking = false;
  };
  const timer = setInterval(() => void ask(), CONNECT_POLL_INTERVAL_MS);
  const polling: Polling = { views: 0, isAsking: false, timer };
  pollings.set(query, polling);
  return polling;
}

async function lookForNews(query: ConnectionListQuery, queryClient: QueryClient): Promise<void> {
  const { queryKey } = query;
  const writtenAt = () => queryClient.getQueryState(queryKey)?.dataUpdatedAt;
  const before = writtenAt();
  try {
    const answer = await questions.fetchQuery({ ...query, staleTime: 0 });
    // Whatever was written meanwhile is newer.
    if (writtenAt() !== before) return;
    const known = queryClient.getQueryData(queryKey);
    if (replaceEqualDeep(known, answer) !== known) queryClient.setQueryData(queryKey, answer);
  } catch {
    // The next turn may do better, and the wait has an end of its own.
  }
}
