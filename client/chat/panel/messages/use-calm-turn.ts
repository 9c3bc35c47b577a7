import { useEffect, useState } from "react";

/** After so long a pause nobody is scrolling any more. */
const REST_MS = 200;
/** A list that moves by itself, as below a growing answer, gets what it shows all the same. */
const LONGEST_WAIT_MS = 1000;

interface Waiting {
  readonly sinceMs: number;
  readonly take: () => void;
}

/** Each takes its turn in an idle moment of its own. */
const waiting = new Set<Waiting>();
let isUnderWay = false;
/** When the page moved last, and when somebody moved it by wheel or finger. */
let movedAtMs = Number.NEGATIVE_INFINITY;
let scrolledAtMs = Number.NEGATIVE_INFINITY;

const listening = { capture: true, passive: true };
addEventListener("scroll", () => (movedAtMs = performance.now()), listening);
for (const type of ["wheel", "touchmove"]) {
  addEventListener(type, () => (scrolledAtMs = performance.now()), listening);
}

/**
 * Follows a flag for what takes longer to draw, or to end, than a frame of scrolling has time. It changes once nothing
 * scrolls, and never together with another one.
 */
export function useCalmTurn(isWanted: boolean): boolean {
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    if (isWanted === isShown) return undefined;
    const turn = { sinceMs: performance.now(), take: () => setIsShown(isWanted) };
    waiting.add(turn);
    if (!isUnderWay) nextTurn();
    return () => void waiting.delete(turn);
  }, [isWanted, isShown]);
  return isShown;
}

function nextTurn(): void {
  const [first] = waiting;
  isUnderWay = first !== undefined;
  if (!first) return;
  const nowMs = performance.now();
  const stillAtMs = Math.min(movedAtMs + REST_MS, first.sinceMs + LONGEST_WAIT_MS);
  const dueMs = Math.max(scrolledAtMs + REST_MS, stillAtMs);
  if (nowMs < dueMs) setTimeout(nextTurn, dueMs - nowMs);
  else requestIdleCallback(() => takeTurn(first), { timeout: REST_MS });
}

function takeTurn(turn: Waiting): void {
  // Its view may have gone meanwhile.
  if (waiting.delete(turn)) turn.take();
  nextTurn();
}
