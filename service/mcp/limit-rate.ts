import type { Clock } from "@/shared/clock";

/**
 * Counts what each key asks for in a stretch of time. Answers in how many seconds to come again, or nothing while there
 * is room.
 */
export function limitRate(
  clock: Clock,
  most: number,
  stretchMs: number,
): (key: string) => number | undefined {
  const counts = new Map<string, number>();
  let end = 0;
  return (key) => {
    const now = clock.now();
    if (now >= end) {
      counts.clear();
      end = now + stretchMs;
    }
    const count = (counts.get(key) ?? 0) + 1;
    counts.set(key, count);
    return count > most ? Math.ceil((end - now) / 1000) : undefined;
  };
}
