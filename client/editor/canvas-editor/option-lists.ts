import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { CanvasApiCallbacks } from "./canvas-api";

const STALE_MS = 300_000;

/** Every option list is asked alike: this one stands for all of them. */
type OptionList = "/action_items/slack/channels";

/** What people can choose from in outside tools. One request serves all who ask for the same in five minutes. */
export const fetchActionItemOptions: NonNullable<CanvasApiCallbacks["fetchActionItemOptions"]> = async (
  endpoint,
  { parentKey, query, raiseConnectionError = false } = {},
) => {
  const parameters = { ...(parentKey && { parent_key: parentKey }), ...(query && { query }) };
  const list = apiQueryOptions("get", endpoint as OptionList, { params: { query: parameters } });
  // A change that adds something to the list names it by its endpoint.
  const options = { ...list, staleTime: STALE_MS, gcTime: STALE_MS, meta: { refreshKeys: [endpoint] } };
  try {
    return (await appQueryClient.fetchQuery(options)).data;
  } catch (error) {
    if (raiseConnectionError) throw error;
    const earlier = appQueryClient.getQueryData(list.queryKey);
    if (!earlier) showErrorToast(error);
    return earlier?.data ?? [];
  }
};
