import { keepPreviousData } from "@tanstack/react-query";
import { keepSameParts } from "@/client/core/api/keep-same-parts";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { listedStates, type PullRequestsFilters, pullRequestsRequest } from "./pull-request-filters";
import { toPullRequestRows } from "./pull-request-rows";

/** Runs end, and pull requests are opened and merged elsewhere, while people watch. */
const REFRESH_INTERVAL_MS = 5_000;

/** The branches that fit the filters, page by page, and as they stand while somebody looks. */
export function usePullRequests(filters: PullRequestsFilters, isInView: boolean) {
  const states = listedStates(filters);
  return useApiInfiniteQuery(
    "get",
    "/canvas/",
    { params: { query: pullRequestsRequest(filters) } },
    {
      placeholderData: keepPreviousData,
      refetchInterval: isInView && REFRESH_INTERVAL_MS,
      select: ({ pages }) =>
        toPullRequestRows(
          pages.flatMap(({ data }) => data),
          states,
        ),
      structuralSharing: keepSameParts,
    },
  );
}
