/** In between the page answers the hand. */
const LONGEST_TURN_MS = 12;

/** For long work in small steps: what this gives is awaited between two of them, and pauses when it is time. */
export function shortTurns(): () => Promise<void> | undefined {
  let start = performance.now();
  return () => {
    if (performance.now() - start <= LONGEST_TURN_MS) return undefined;
    return new Promise((resolve) => {
      setTimeout(() => {
        start = performance.now();
        resolve();
      });
    });
  };
}
