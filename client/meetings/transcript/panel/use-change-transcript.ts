/*
 * Wraps the three operations that change a transcript with questions and messages for the user.
 * Deletions run only from the alert's confirmation, while an edit is sent at once. Errors of the
 * operations are caught here and shown, so callers learn the outcome from the boolean, where there
 * is one.
 */
import type { TranscriptItem } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import type { BulkDeletion } from "@/client/meetings/transcript/canvas-transcript-context";
import type { TranscriptListProps } from "./editable-transcript-list";

type Operations = Pick<
  TranscriptListProps,
  "onUpdateTranscriptItem" | "onDeleteTranscriptItem" | "onBulkDeleteTranscriptItems"
>;

const FOR_GOOD = "This action cannot be undone.";

/** Changes a transcript as its list offers it: asks before something is lost, and tells what failed. */
export function useChangeTranscript({
  onUpdateTranscriptItem,
  onDeleteTranscriptItem,
  onBulkDeleteTranscriptItems,
}: Operations) {
  const { showDestructiveAlert } = useAlert();
  return {
    /** Resolves to whether the service has it. */
    async onSaveEdit({ recording_id, id }: TranscriptItem, text: string): Promise<boolean> {
      try {
        await onUpdateTranscriptItem({ recordingId: recording_id, transcriptItemId: id, text });
        return true;
      } catch (error) {
        // Blank text is sent all the same; only the fallback message differs when the operation
        // fails.
        const isBlank = text.trim() === "";
        showErrorToast(
          error,
          isBlank ? "Transcript segment text cannot be empty" : "Failed to update transcript item",
        );
        // Tells the caller that the words aren't stored, so that it can keep what was written.
        return false;
      }
    },
    async onDeleteTranscript({ recording_id, id }: TranscriptItem): Promise<void> {
      await showDestructiveAlert("Delete transcript segment?", {
        description: FOR_GOOD,
        confirmPendingLabel: "Deleting...",
        async onConfirm() {
          try {
            await onDeleteTranscriptItem({ recordingId: recording_id, transcriptItemId: id });
          } catch (error) {
            showErrorToast(error, "Failed to delete transcript item");
          }
        },
      });
    },
    /** Resolves to whether nothing of them is left. */
    async deleteSelected(transcriptItems: readonly TranscriptItem[]): Promise<boolean> {
      // Stays false if the user never confirms or the operation throws, so true means that every
      // requested line is gone.
      let isDone = false;
      await showDestructiveAlert(`Delete ${segments(transcriptItems.length)}?`, {
        description: FOR_GOOD,
        confirmPendingLabel: "Deleting...",
        async onConfirm() {
          try {
            // A partial failure doesn't throw but comes back as a count: with 1 failed of 4, the
            // result is false and the toast says "1 of 4 transcript segments could not be
            // deleted".
            const deletion = await onBulkDeleteTranscriptItems({ transcriptItems });
            isDone = deletion.failed === 0;
            tell(deletion);
          } catch (error) {
            // What the service refuses is counted. This tells how many can be deleted at once.
            showErrorToast(error instanceof Error ? error.message : error);
          }
        },
      });
      // Read after the alert has settled, so this relies on the alert waiting for onConfirm to
      // finish.
      return isDone;
    },
  };
}

function tell({ requested, failed }: BulkDeletion): void {
  if (failed === 0) showSuccessToast(`${segments(requested)} deleted`);
  else showErrorToast(`${failed} of ${segments(requested)} could not be deleted`);
}

function segments(count: number): string {
  return countOf(count, "transcript segment");
}
