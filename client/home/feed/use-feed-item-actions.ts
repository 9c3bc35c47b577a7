/*
 * Gives a feed row its expanded state and its handlers for starting, closing and reopening, each
 * of which posts to the service. Starting runs as a keyed mutation: it posts, refreshes the feed
 * and then opens a new chat canvas whose first message carries the item. Closing and reopening
 * share `act`, which posts and then calls back to the feed's owner. Both ways feed isWorking, and
 * a press is ignored while that is true.
 */
import { useIsMutating, useMutation } from "@tanstack/react-query";
import { type MouseEvent, useState } from "react";
import type { FeedItem } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { organizationSharePreset } from "@/client/library/creation/organization-share-preset";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { refreshFeed } from "./feed-queries";

export const feedStartLabels = { alert: "Let's do it", idea: "Let's do it", update: "Tell me more" } as const;

export interface FeedItemCallbacks {
  readonly onClosed: (item: FeedItem) => void;
  /**
   * The promise is awaited, so the row stays busy until the feed has been read again and the item
   * released.
   */
  readonly onReopened: (item: FeedItem) => Promise<void>;
}

type Action = "start" | "close" | "reopen";

/** What can be done with a finding. A row does one thing at a time, wherever it is drawn. */
export function useFeedItemActions(item: FeedItem, { onClosed, onReopened }: FeedItemCallbacks) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const navigateFromHere = useNavigateFromHere();
  const [expanded, setExpanded] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const mutationKey = ["feed-start", item.id];
  // Counted in the query client by key, so a start is noticed by every row drawn for the same item
  // and survives a remount. isBusy belongs to this one hook call.
  const isStarting = useIsMutating({ mutationKey }) > 0;
  const isWorking = isBusy || isStarting;

  const { mutate: start } = useMutation({
    mutationKey,
    mutationFn: async () => {
      const navigate = navigateFromHere();
      // The refresh follows a failed post as well, and its own failure is swallowed. A failed post
      // still rejects here, so no canvas is created and onError shows the toast.
      await requestAction(item, "start").finally(() => refreshFeed().catch(() => {}));
      await createCanvasAndNavigate({
        navigate,
        canvasType: "chat",
        chatMode: "read_write",
        initialLayoutMode: "split",
        ...(item.space_key && {
          panelSpaceKey: item.space_key,
          permissions: organizationSharePreset,
        }),
        initialChatMessage: [
          { type: "feed_item", item },
          { type: "text", text: `${feedStartLabels[item.kind]}.` },
        ],
      }).catch(() => {
        // The user has been told.
      });
    },
    onError: (error) => showErrorToast(error),
  });

  // The callback runs only after the service has accepted the action. It is awaited inside the
  // try, so its failure is shown like that of the request.
  const act = async (action: Exclude<Action, "start">, done: () => void | Promise<void>) => {
    setIsBusy(true);
    try {
      await requestAction(item, action);
      await done();
    } catch (error) {
      showErrorToast(error);
      // The row may be out of date when closing fails, so the feed is read again.
      if (action === "close") refreshFeed().catch(() => {});
    } finally {
      setIsBusy(false);
    }
  };
  /** A press on a button doesn't open the row. */
  const apart = (action: () => void) => (event: MouseEvent) => {
    event.stopPropagation();
    if (!isWorking) action();
  };
  return {
    expanded,
    toggle: () => setExpanded((current) => !current),
    handleStart: apart(() => start()),
    handleClose: apart(() => void act("close", () => onClosed(item))),
    handleUndoClose: apart(() => void act("reopen", () => onReopened(item))),
    isWorking,
  };
}

async function requestAction({ id }: FeedItem, action: Action): Promise<void> {
  const params = { path: { item_id: id } };
  const { error } = await apiClient.POST(`/feed/items/{item_id}/${action}`, { params });
  // The client hands an error back in its result; throwing it is what lets the mutation and `act`
  // notice.
  if (error) throw error;
}
