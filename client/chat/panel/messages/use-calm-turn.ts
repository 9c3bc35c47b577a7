import { useEffect, useState } from "react";
import { flushSync } from "react-dom";

/** After so long a pause nobody is scrolling any more. */
const REST_MS = 200;
/** A list that moves by itself, as below a growing answer, gets what it shows all the same. */
const LONGEST_WAIT_MS = 1000;
/** The time that a frame leaves for drawing rows beside the page's other work. */
const TURNS_A_FRAME_MS = 4;

interface Waiting {
  readonly sinceMs: number;
  readonly take: () => void;
}

/** In the order in which they take their turns, in idle moments. */
const waiting = new Set<Waiting>();
let isUnderWay = false;
/** The time at which the page scrolled last, and at which somebody moved it by wheel or finger. */
let movedAtMs = Number.NEGATIVE_INFINITY;
let scrolledAtMs = Number.NEGATIVE_INFINITY;

const listening = { capture: true, passive: true };
addEventListener("scroll", () => (movedAtMs = performance.now()), listening);
for (const type of ["wheel", "touchmove"]) {
  addEventListener(type, () => (scrolledAtMs = performance.now()), listening);
}

// Before the focus moves on: it mustn't pass over what still waits.
addEventListener(
  "keydown",
  ({ key }) => {
    if (key !== "Tab") return;
    flushSync(() => {
      for (const { take } of waiting) take();
    });
  },
  listening,
);

/**
 * Follows a flag for what takes longer to draw, or to end, than a frame of scrolling has time. It changes once nothing
 * scrolls, and never together with many others.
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
  const waitMs = dueMs(first) - performance.now();
  if (waitMs > 0) setTimeout(nextTurn, waitMs);
  else requestIdleCallback(takeTurns, { timeout: REST_MS });
}

function dueMs({ sinceMs }: Waiting): number {
  const stillAtMs = Math.min(movedAtMs + REST_MS, sinceMs + LONGEST_WAIT_MS);
  return Math.max(scrolledAtMs + REST_MS, stillAtMs);
}

/** One that takes long has the frame for itself; small ones share it. */
function takeTurns(): void {
  const startMs = performance.now();
  for (const turn of waiting) {
    if (dueMs(turn) > startMs || performance.now() - startMs > TURNS_A_FRAME_MS) break;
    waiting.delete(turn);
    flushSync(turn.take);
  }
  requestAnimationFrame(nextTurn);
}
