import { setTimeout as wait } from "node:timers/promises";

/** One step of a longer work. Answers whether there is more to do. */
export type Step = () => boolean;

/**
 * After so long others are answered. Works rest as long as they have worked, since a small request needs the thread
 * several times.
 */
const STRETCH_MS = 5;

const waiting: Step[] = [];

/** Does works that nobody waits for, one step at a time: the service answers whoever asks in between. */
export function doInSteps(step: Step): void {
  waiting.push(step);
  if (waiting.length === 1) setImmediate(doNextSteps);
}

function doNextSteps(): void {
  const begun = performance.now();
  let worked = 0;
  while (waiting.length > 0 && worked < STRETCH_MS) {
    doNextStep();
    worked = performance.now() - begun;
  }
  if (waiting.length > 0) setTimeout(doNextSteps, worked);
}

function doNextStep(): void {
  let hasMore: boolean | undefined = false;
  try {
    hasMore = waiting[0]?.();
  } catch (error) {
    console.error("A work ended before it was done", error);
  }
  if (!hasMore) waiting.shift();
}

/** Does a work that somebody waits for, and lets others in between. */
export async function finishInSteps(step: Step): Promise<void> {
  let begun = performance.now();
  while (step()) {
    const worked = performance.now() - begun;
    if (worked < STRETCH_MS) continue;
    await wait(worked);
    begun = performance.now();
  }
}

/** The same piece by piece. */
export function takeInSteps<Piece>(pieces: Iterable<Piece>, take: (piece: Piece) => void): Promise<void> {
  const rest = pieces[Symbol.iterator]();
  return finishInSteps(() => {
    const next = rest.next();
    if (next.done) return false;
    take(next.value);
    return true;
  });
}
