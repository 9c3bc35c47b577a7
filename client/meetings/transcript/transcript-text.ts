import type { TranscriptItem } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { isInterimTranscriptId, mergeAdjacentTranscriptItems } from "./transcript-items";

/** One line for each thing that somebody said, without the words that may still change. */
export function formatTranscriptText(items: readonly TranscriptItem[]): string {
  const said = items.filter(({ id }) => !isInterimTranscriptId(id));
  return mergeAdjacentTranscriptItems(said)
    .map(({ item: { source, speaker, text = "" } }) => `${source}-speaker-${speaker}: ${text}`)
    .join("\n");
}

export async function copyTranscript(items: readonly TranscriptItem[]): Promise<void> {
  try {
    await navigator.clipboard.writeText(formatTranscriptText(items));
  } catch (error) {
    showErrorToast(error, "The transcript could not be copied");
  }
}
