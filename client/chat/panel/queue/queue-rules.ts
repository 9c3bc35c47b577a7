import type { QueuedMessage } from "@/api/types";

/** Skipping several responses at once is worth an offer when this and an earlier one can be skipped. */
export function offersSkippingThrough(queue: readonly QueuedMessage[], place: number): boolean {
  return queue[place]?.can_skip_response === true && queue.slice(0, place).some(canSkip);
}

/** The messages whose responses "Skip responses through here" would skip. */
export function skippedThrough(
  queue: readonly QueuedMessage[],
  throughId: string | null,
): ReadonlySet<string> {
  const place = queue.findIndex(({ id }) => id === throughId);
  return new Set(
    queue
      .slice(0, place + 1)
      .filter(canSkip)
      .map(({ id }) => id),
  );
}

/** The time at which the next hidden message is to be shown, in epoch milliseconds; nothing when all are shown. */
export function nextReveal(
  queue: readonly QueuedMessage[],
  revealAtById: Readonly<Record<string, number>>,
  now: number,
): number | undefined {
  const later = queue.map(({ id }) => revealAtById[id] ?? 0).filter((time) => time > now);
  return later.length > 0 ? Math.min(...later) : undefined;
}

function canSkip({ can_skip_response: isAllowed }: QueuedMessage): boolean {
  return isAllowed === true;
}
