import type { QueryClient } from "@tanstack/react-query";
import type { ApiParameters } from "@/client/core/api/operations";
import { apiQueryKey } from "@/client/core/api/query-keys";

/**
 * Reads again whatever shows which skills there are and who has them: lists of canvases that can hold skills, the
 * recommended ones and the directory's results. Settles once what is in view is there; a list that fails says so itself.
 */
export async function refreshSkillLists(queryClient: QueryClient): Promise<void> {
  await Promise.all([
    queryClient.invalidateQueries({
      queryKey: apiQueryKey("get", "/canvas/"),
      predicate: ({ queryKey }) => {
        const types = (queryKey[2] as ApiParameters<"get", "/canvas/"> | undefined)?.params?.query
          ?.canvas_type;
        return !types?.length || types.includes("skill");
      },
    }),
    queryClient.invalidateQueries({
      queryKey: apiQueryKey("get", "/canvas/{canvas_id}"),
      predicate: ({ state }) =>
        (state.data as { data?: { canvas_type?: string } } | undefined)?.data?.canvas_type === "skill",
    }),
    queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/skills/catalog") }),
    queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/skills/marketplace/search") }),
  ]);
}
