/** One step of a longer work. Answers whether there is more to do. */
export type Step = () => boolean;

const waiting: Step[] = [];

/** Does works that nobody waits for, one step at a time: the service answers whoever asks in between. */
export function doInSteps(step: Step): void {
  waiting.push(step);
  if (waiting.length === 1) setImmediate(doNextStep);
}

function doNextStep(): void {
  let hasMore: boolean | undefined = false;
  try {
    hasMore = waiting[0]?.();
  } catch (error) {
    console.error("A work ended before it was done", error);
  }
  if (!hasMore) waiting.shift();
  if (waiting.length > 0) setImmediate(doNextStep);
}
