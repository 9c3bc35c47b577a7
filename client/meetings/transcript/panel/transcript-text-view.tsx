/*
 * Cuts a line's text at the matches of a search and wraps each match in a mark. The match the
 * search stands at is also marked as current and brings itself into view.
 */
import { useEffect, useRef } from "react";
import type { TranscriptItem } from "@/api/types";
import { findInTranscript, isSameMatch, type TranscriptSearchMatch } from "./find-in-transcript";

interface TranscriptTextProps {
  readonly transcript: TranscriptItem;
  readonly searchTerm: string;
  /** The match that the search stands at, if it is in this text. */
  readonly currentMatch: TranscriptSearchMatch | undefined;
}

/** What was said, with what a search has found in it. */
export function TranscriptText({ transcript, searchTerm, currentMatch }: TranscriptTextProps) {
  const { text = "" } = transcript;
  const matches = findInTranscript([transcript], searchTerm);
  // Below, each span holds the plain text since the last match, then the match. For "plan" in "the
  // PLAN, the plan" the matches are 4 to 8 and 14 to 18, so the pieces are "the ", "PLAN", ", the
  // " and "plan".
  if (matches.length === 0) return text;
  return (
    <>
      {matches.map((match, index) => (
        <span key={match.startOffset}>
          {text.slice(matches[index - 1]?.endOffset ?? 0, match.startOffset)}
          <FoundText isCurrent={isSameMatch(match, currentMatch)}>
            {text.slice(match.startOffset, match.endOffset)}
          </FoundText>
        </span>
      ))}
      {text.slice(matches.at(-1)?.endOffset)}
    </>
  );
}

interface FoundTextProps {
  readonly isCurrent: boolean;
  readonly children: string;
}

function FoundText({ isCurrent, children }: FoundTextProps) {
  const mark = useRef<HTMLElement>(null);
  useEffect(() => {
    // Runs when the mark appears as current or becomes so, not at every drawing, so it doesn't
    // pull back a reader who scrolls away.
    if (isCurrent) mark.current?.scrollIntoView({ block: "center" });
  }, [isCurrent]);
  return (
    <mark
      ref={mark}
      aria-current={isCurrent || undefined}
      className="bg-found text-inherit aria-current:bg-found-current aria-current:text-found-current-foreground"
    >
      {children}
    </mark>
  );
}
