/*
 * Chooses what stands in place of used credits while a query runs, fails or has answered.
 * UsageBody and usageName read the same query result and ask in the same order, data before error,
 * so that a popover's name and its content agree. A change to the order in one has to be made in
 * the other.
 */
import type { UseQueryResult } from "@tanstack/react-query";
import type { ReactNode } from "react";
import type { RequestFailure } from "@/client/core/api/api-error";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { UsageLoadingState } from "./usage-loading-state";

interface UsageBodyProps<Data> {
  readonly usage: UseQueryResult<Data, RequestFailure>;
  readonly failure: string;
  readonly analyticsCategory: string;
  readonly children: (data: Data) => ReactNode;
}

/** The used credits, or what is known of them instead. */
export function UsageBody<Data>({ usage, failure, analyticsCategory, children }: UsageBodyProps<Data>) {
  const { data, error, isFetching, refetch } = usage;
  // Data comes first, so credits once read stay in view even when a later request for them fails.
  if (data !== undefined) return children(data);
  if (!error) return <UsageLoadingState />;
  return (
    <ErrorState
      error={error}
      title="Usage unavailable"
      subMessage={failure}
      onRetry={() => void refetch()}
      isRetrying={isFetching}
      className="p-3"
      analyticsCategory={analyticsCategory}
    />
  );
}

export function usageName({ data, error }: UseQueryResult<unknown, RequestFailure>): string {
  if (data !== undefined) return "Credit usage";
  return error ? "Usage unavailable" : "Loading usage";
}
