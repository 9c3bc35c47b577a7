import type { TranscriptItem } from "@/api/types";
import { fold } from "@/client/editor/find/find-matches";

/** Where a term stands in one line of a transcript. */
export interface TranscriptSearchMatch {
  readonly transcriptId: string;
  readonly startOffset: number;
  /** Behind its last letter. */
  readonly endOffset: number;
}

/** Whatever the case, from the first line to the last. */
export function findInTranscript(items: readonly TranscriptItem[], term: string): TranscriptSearchMatch[] {
  const wanted = fold(term.trim());
  if (!wanted) return [];
  return items.flatMap(({ id, text = "" }) => {
    const said = fold(text);
    const matches: TranscriptSearchMatch[] = [];
    for (let at = said.indexOf(wanted); at >= 0; at = said.indexOf(wanted, at + wanted.length)) {
      matches.push({ transcriptId: id, startOffset: at, endOffset: at + wanted.length });
    }
    return matches;
  });
}

export function isSameMatch(
  one: TranscriptSearchMatch | undefined,
  other: TranscriptSearchMatch | undefined,
): boolean {
  return one?.transcriptId === other?.transcriptId && one?.startOffset === other?.startOffset;
}
