import { useIsFetching } from "@tanstack/react-query";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { Spinner } from "@/client/kit/feedback/spinner";

/** Says that the chart is about to change. */
export function UsageFetchingIndicator() {
  const isFetching = useIsFetching({ queryKey: apiQueryKey("get", "/usage/timeseries") }) > 0;
  return isFetching ? <Spinner size="xs" /> : null;
}
