/*
 * Passes typed words up and steps through their matches, by Enter and Shift+Enter or by the
 * stepper's buttons. The caller owns the term, the count and the index; both ways of stepping meet
 * in one function.
 */
import type { KeyboardEvent } from "react";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { MatchStepper } from "@/client/kit/lists/match-stepper";

interface TranscriptSearchProps {
  readonly term: string;
  readonly onTermChange: (term: string) => void;
  readonly count: number;
  /** Of the match that the search stands at, from 0. */
  readonly index: number;
  readonly onIndexChange: (index: number) => void;
}

/** Finds words in a transcript and goes from one place to the next, round and round. */
export function TranscriptSearch({ term, onTermChange, count, index, onIndexChange }: TranscriptSearchProps) {
  const go = (step: 1 | -1) => {
    // Adding the count keeps a step back from going below zero: from 0 of 3, (0 - 1 + 3) % 3 is 2.
    // With no matches the remainder would be NaN.
    if (count > 0) onIndexChange((index + step + count) % count);
  };
  const handleKeyDown = (event: KeyboardEvent) => {
    const isInField = event.target instanceof HTMLInputElement;
    // Enter on a stepper button must still press it, and during composition it only confirms the
    // characters.
    if (event.key !== "Enter" || !isInField || event.nativeEvent.isComposing) return;
    event.preventDefault();
    go(event.shiftKey ? -1 : 1);
  };
  return (
    <search className="flex min-w-0 items-center gap-0.5" onKeyDown={handleKeyDown}>
      <ListSearchInput
        placeholder="Search transcript"
        onSearch={onTermChange}
        debounceTime={0}
        analyticsId="search-transcript"
        analyticsCategory="canvas-transcript"
        className="w-60 shrink"
      />
      {term.trim() && <MatchStepper count={count} position={index + 1} onStep={go} />}
    </search>
  );
}
