/*
 * Sends edits and deletions of transcript items to the service and, after its answer, applies them
 * to the shared store, whose listeners then hear of it. A failed request throws before the store
 * is touched. Deletion of many items is split by recording, since the service takes them per
 * recording, and the outcomes are added up into one report, so part of it can succeed while the
 * rest fails.
 */
import { useMutation } from "@tanstack/react-query";
import type { TranscriptItem } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import type { BulkDeletion, CanvasTranscript } from "@/client/meetings/transcript/canvas-transcript-context";
import { sum } from "@/shared/plain-values";
import { withoutStored, withStored } from "./transcript-state";
import type { TranscriptStore } from "./transcript-store";

/** What the service takes at once. */
const MAX_DELETED = 500;

/** Changes what the service has of a transcript. A change shows once the service has it. */
export function useTranscriptChanges(store: TranscriptStore): Omit<CanvasTranscript, "transcriptItems"> {
  const path = "/recordings/{recording_id}/transcript_items/{transcript_item_id}";
  // Only their functions stay the same from one drawing to the next, and what the views are given should.
  const { mutateAsync: updateItem, isPending: isUpdating } = useApiMutation("patch", path);
  const { mutateAsync: deleteItem, isPending: isDeleting } = useApiMutation("delete", path);
  const { mutateAsync: deleteOfRecording } = useApiMutation(
    "post",
    "/recordings/{recording_id}/transcript_items/delete",
  );
  const forget = (ids: readonly string[]) => store.change((known) => withoutStored(known, new Set(ids)));

  // One mutation around all the requests keeps isPending true until the last recording is
  // answered.
  const { mutateAsync: deleteAll, isPending: isDeletingAll } = useMutation({
    mutationFn: async (items: readonly TranscriptItem[]): Promise<BulkDeletion> => {
      const byRecording = groupByRecording(items);
      // Waits for every recording, so that one failure neither stops nor hides the others.
      const answers = await Promise.allSettled(
        byRecording.map(async ([recording_id, group]) => {
          const transcript_item_ids = group.map(({ id }) => id);
          const params = { path: { recording_id } };
          const answer = await deleteOfRecording({ params, body: { transcript_item_ids } });
          // An answer without data counts as a failure: the throw rejects this recording's promise
          // alone.
          if (!answer?.data) throw new Error("Failed to bulk delete transcript items");
          // Lines go as soon as their own recording is answered, including those the service
          // reports as missing.
          forget(transcript_item_ids);
          return answer.data;
        }),
      );
      // The answers keep the order of the groups, so an index finds the recording that failed.
      const failed = byRecording.filter((_, index) => answers[index]?.status === "rejected");
      const done = answers.flatMap((answer) => (answer.status === "fulfilled" ? [answer.value] : []));
      // Say 3 items of A and 2 of B are asked for, A deletes 2 and misses 1, and B fails:
      // requested 5, deleted 2, skippedMissing 1, failed 2, failedRecordingIds [B].
      return {
        requested: items.length,
        deleted: sum(done.map(({ deleted }) => deleted)),
        skippedMissing: sum(done.map(({ skipped_missing }) => skipped_missing)),
        failed: sum(failed.map(([, group]) => group.length)),
        failedRecordingIds: failed.map(([recordingId]) => recordingId),
      };
    },
  });

  return {
    async updateTranscriptItem({ recordingId, transcriptItemId, text }) {
      if (text.trim() === "") throw new Error("Transcript segment text cannot be empty");
      const params = { path: { recording_id: recordingId, transcript_item_id: transcriptItemId } };
      const answer = await updateItem({ params, body: { text } });
      if (!answer?.data) throw new Error("Failed to update transcript item");
      const { data } = answer;
      // Replaces the item with the same id, but only if its updated_at differs.
      store.change((known) => withStored(known, [data]));
      return data;
    },
    async deleteTranscriptItem({ recordingId, transcriptItemId }) {
      const params = { path: { recording_id: recordingId, transcript_item_id: transcriptItemId } };
      await deleteItem({ params });
      forget([transcriptItemId]);
    },
    async deleteTranscriptItemsBulk({ transcriptItems }) {
      if (transcriptItems.length === 0) {
        return { requested: 0, deleted: 0, skippedMissing: 0, failed: 0, failedRecordingIds: [] };
      }
      // Counts the whole selection, not each recording: 300 and 201 items of two recordings are
      // refused, 500 in total pass.
      if (transcriptItems.length > MAX_DELETED) {
        throw new Error(`Cannot delete more than ${MAX_DELETED} transcript segments at once`);
      }
      return deleteAll(transcriptItems);
    },
    isUpdatingTranscriptItem: isUpdating,
    isDeletingTranscriptItem: isDeleting,
    isBulkDeletingTranscriptItems: isDeletingAll,
  };
}

/**
 * Groups stand in the order in which their recordings first appear, and items keep their order
 * within each.
 */
function groupByRecording(items: readonly TranscriptItem[]): readonly [string, TranscriptItem[]][] {
  const groups = new Map<string, TranscriptItem[]>();
  for (const item of items) {
    const group = groups.get(item.recording_id);
    if (group) group.push(item);
    else groups.set(item.recording_id, [item]);
  }
  return [...groups];
}
