import { useQueryClient } from "@tanstack/react-query";
import { apiQueryKey } from "@/client/core/api/query-keys";

/** Has every picker read the organisation's models again after a change; the promise ends when they have. */
export function useReadModelsAgain() {
  const queryClient = useQueryClient();
  return () => queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/organization/llm-models") });
}
