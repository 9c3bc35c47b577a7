import type { BlueprintChannelOption, ResourceOption } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { getSessionIdentity } from "@/client/core/session/session-change";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { CanvasApiCallbacks } from "./canvas-api";
import { OPTIONS_TTL_MS, readStoredOptions, storeOptions } from "./stored-options";

/** Every option list is asked alike: this one stands for all of them. */
type OptionList = "/action_items/slack/channels";

/**
 * Reads a list of options from an outside tool. One request serves all who ask for the same in five minutes, even when
 * the page is loaded anew meanwhile.
 */
export const fetchActionItemOptions: NonNullable<CanvasApiCallbacks["fetchActionItemOptions"]> = async (
  endpoint,
  { parentKey, query, raiseConnectionError = false } = {},
) => {
  const params = { query: { ...(parentKey && { parent_key: parentKey }), ...(query && { query }) } };
  const { queryKey } = apiQueryOptions("get", endpoint as OptionList, { params });
  const storageKey = `action-item-options:${endpoint}:${parentKey ?? ""}:${query ?? ""}`;
  try {
    const list = await appQueryClient.fetchQuery({
      queryKey,
      async queryFn({ signal }): Promise<{ data: ResourceOption[] }> {
        const session = getSessionIdentity();
        const { data, error } = await apiClient.GET(endpoint as OptionList, { params, signal });
        if (error) throw error;
        const options = data.data ?? [];
        // Whoever signs in next must not find it.
        if (session === getSessionIdentity()) storeOptions(storageKey, options);
        return { data: options };
      },
      initialData: () => {
        const stored = readStoredOptions(storageKey);
        return stored && { data: stored.value };
      },
      initialDataUpdatedAt: () => readStoredOptions(storageKey)?.timestamp,
      staleTime: OPTIONS_TTL_MS,
      gcTime: OPTIONS_TTL_MS,
      // A change that adds something to the list names it by its endpoint.
      meta: { refreshKeys: [endpoint] },
    });
    return list.data;
  } catch (error) {
    if (raiseConnectionError) throw error;
    const earlier = appQueryClient.getQueryData(queryKey);
    if (!earlier) showErrorToast(error);
    return earlier?.data ?? [];
  }
};

/**
 * The channels that automations can answer in. Those shown before anybody searches are kept for five minutes, and
 * afterwards for the case that the service can't be reached.
 */
export const fetchChannelOptions: NonNullable<CanvasApiCallbacks["fetchChannelOptions"]> = async (
  type,
  search = "",
) => {
  const query = search.trim();
  const list = apiQueryOptions("get", "/blueprint_channels", {
    params: { query: { channel_type: type, ...(query && { query }) } },
  });
  // Whoever joins a request leaves it to the first to tell of a failure.
  const isJoined = appQueryClient.getQueryState(list.queryKey)?.fetchStatus === "fetching";
  const kept = query
    ? { staleTime: 0, gcTime: 0 }
    : { staleTime: OPTIONS_TTL_MS, gcTime: Number.POSITIVE_INFINITY };
  try {
    return (await appQueryClient.fetchQuery({ ...list, ...kept })).data.map(withoutDetails);
  } catch (error) {
    const earlier = appQueryClient.getQueryData(list.queryKey);
    if (!earlier && !isJoined) showErrorToast(error);
    return earlier?.data.map(withoutDetails) ?? [];
  }
};

function withoutDetails({ origin_id, origin_name, origin_url }: BlueprintChannelOption) {
  return { origin_id, origin_name, ...(origin_url !== undefined && { origin_url }) };
}
