import type { TranscriptItem } from "@/api/types";
import { isInterimTranscriptId, mergeAdjacentTranscriptItems } from "./transcript-items";

/** One line for each thing that somebody said, without the words that may still change. */
export function formatTranscriptText(items: readonly TranscriptItem[]): string {
  const said = items.filter(({ id }) => !isInterimTranscriptId(id));
  return mergeAdjacentTranscriptItems(said)
    .map(({ item: { source, speaker, text = "" } }) => `${source}-speaker-${speaker}: ${text}`)
    .join("\n");
}
