/*
 * Tells whether an item is pinned and offers the ways to change it. Every caller reads the one
 * cached list of pins and looks for its item there. Unpinning changes that list at once, while
 * pinning changes it when the answer comes, so controls using this hook follow without a new
 * fetch.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type PinnedItemType, pinnedItemsQueryOptions, withPin } from "./pinned-items";

export interface PinnableItem {
  readonly itemId: string;
  readonly itemType: PinnedItemType;
}

/** Whether the sidebar keeps an item at hand, and what changes that. Failures are shown to the user here. */
export function usePinnedItem({ itemId, itemType }: PinnableItem) {
  const queryClient = useQueryClient();
  const { queryKey } = pinnedItemsQueryOptions;
  // Every row of a list has a pin: whoever shows the list of pins keeps it fresh.
  const { data, isPending: isLoading } = useQuery({
    ...pinnedItemsQueryOptions,
    refetchOnMount: false,
    retryOnMount: false,
  });
  // Type and id must both match. The entry found also carries the pin's own id, which differs from
  // the item's and is needed to remove it.
  const entry = data?.data.find((pin) => pin.item_type === itemType && pin.item_id === itemId);

  const pin = useApiMutation("post", "/users/me/pinned-items", {
    // Waits for the answer, because the pin's id is given by the service and an unpin couldn't be
    // sent without it.
    onSuccess: (answer) => queryClient.setQueryData(queryKey, (list) => withPin(list, answer.data)),
    onError: (error) => showErrorToast(error),
  });
  const unpin = useApiMutation("delete", "/users/me/pinned-items/{pinned_item_id}", {
    // Answering `null` for the record takes it out of the list. It concerns this one pin, so
    // others added meanwhile stay.
    showAtOnce: ({ params }) => [
      recordChange(apiQueryKey("get", "/users/me/pinned-items"), params.path.pinned_item_id, () => null),
    ],
    onError: (error) => showErrorToast(error),
  });

  const handlePin = () => pin.mutate({ body: { item_type: itemType, item_id: itemId } });
  const handleUnpin = () => {
    // Without an entry there is no id to delete, so nothing is sent.
    if (entry) unpin.mutate({ params: { path: { pinned_item_id: entry.id } } });
  };
  return {
    isPinned: entry !== undefined,
    isPending: isLoading || pin.isPending || unpin.isPending,
    handlePin,
    handleUnpin,
    handleTogglePin: entry ? handleUnpin : handlePin,
  };
}

export function pinLabel(isPinned: boolean): string {
  return isPinned ? "Unpin from sidebar" : "Pin to sidebar";
}
