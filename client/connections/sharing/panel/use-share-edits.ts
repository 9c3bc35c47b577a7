/*
 * Connects the queue of share edits to React. The queue saves through a PATCH request and takes in
 * each newly listed share; the hook subscribes to its state and lays the open edits over the share
 * for display.
 */
import { useLayoutEffect, useState, useSyncExternalStore } from "react";
import type { ConnectionShare, RestrictionSystemSchema } from "@/api/types";
import {
  type ConnectionShareEditQueue,
  createShareEditQueue,
} from "@/client/connections/sharing/model/share-edit-queue";
import { shareUpdateBody, withShareEdits } from "@/client/connections/sharing/model/share-edits";
import { apiClient } from "@/client/core/api/api-client";
import { outlivesPage } from "@/client/core/api/outlives-page";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

interface ShareEditsOptions {
  readonly share: ConnectionShare;
  /** What the share restricts. */
  readonly systemKey: string;
  readonly system: RestrictionSystemSchema | undefined;
  readonly onSaved: () => unknown;
}

/** A share with all edits in it, also those that are still on their way. */
export function useShareEdits({ share, systemKey, system, onSaved }: ShareEditsOptions) {
  // Created once per mounted component. Its save function keeps the share id, system key and
  // onSaved of the first render, so another share needs another mount, as with an editor keyed by
  // share.id.
  const [queue] = useState(
    (): ConnectionShareEditQueue =>
      createShareEditQueue(share, {
        async save(edit, confirmed) {
          // Built from the confirmed share that the queue hands over, not from the rendered one,
          // which may hold edits not yet saved.
          const body = shareUpdateBody(edit, confirmed, systemKey);
          const { data, error } = await apiClient.PATCH("/connection_shares/{share_id}", {
            params: { path: { share_id: share.id } },
            body,
            keepalive: outlivesPage(body),
          });
          // The client returns the error as a value; throwing it makes the save reject, so the
          // queue sees a failure.
          if (error) throw error;
          return data.data;
        },
        reportFailure: (error) => showErrorToast(error),
        onSaved,
      }),
  );
  useLayoutEffect(() => queue.receive(share), [queue, share]);
  // Both functions are passed bare and must work without a receiver. React also needs getState to
  // return the same object until something changes.
  const { share: current, edits } = useSyncExternalStore(queue.subscribe, queue.getState);
  return {
    share: current,
    ...withShareEdits(current, edits, systemKey, system),
    edit: queue.edit,
    settled: queue.settled,
  };
}
