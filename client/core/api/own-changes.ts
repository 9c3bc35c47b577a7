import type { Middleware } from "openapi-fetch";

/** Reads people, however many there are. */
const PEOPLE_PATH = "/users/by_ids";
/** A connection that is lost may never answer. */
const LONGEST_WAIT_MS = 10_000;

interface OwnChange {
  readonly method: string;
  readonly address: string;
  /** Answered, or sent so long ago that later ones no longer wait for it. */
  readonly isOver: Promise<void>;
  readonly end: () => void;
}

/** What this window has asked the service to change, by the request's id, until it is answered. */
const underWay = new Map<string, OwnChange>();
const waitingReads = new Set<() => void>();
let answered = 0;
let isPageLeft = false;

if (typeof window !== "undefined") {
  for (const event of ["pagehide", "pageshow"] as const) {
    window.addEventListener(event, () => {
      isPageLeft = event === "pagehide";
    });
  }
}

export function areOwnChangesUnderWay(): boolean {
  return underWay.size > 0;
}

/** Grows with each answer: what was read while it grew may be older than what the window shows. */
export function countOwnChanges(): number {
  return answered;
}

/**
 * Reads what somebody else has changed, and once more when the window's own changes are answered. Such an answer may be
 * from before the other change, and takes the place of what was read first.
 */
export function readOthersChange(read: () => void): void {
  read();
  if (areOwnChangesUnderWay()) waitingReads.add(read);
}

/**
 * Has the window's client know its own changes. Those of one thing are sent one after the other: of two quick presses of
 * a switch the later one counts, and its answer is the one that stays.
 */
export const ownChanges: Middleware = {
  async onRequest({ request, schemaPath, id }) {
    const { method, url, signal } = request;
    if (method === "GET" || schemaPath === PEOPLE_PATH) return;
    const { pathname: address } = new URL(url);
    // What is only added, as messages are, has no order of its own.
    const isOrdered = (earlier: OwnChange) => earlier.method !== "POST" || method !== "POST";
    const earlier = [...underWay.values()].filter(
      (change) => change.address === address && isOrdered(change),
    );
    const change = beginChange(method, address);
    underWay.set(id, change);
    // Whoever closes the page doesn't wait.
    if (earlier.length > 0 && !isPageLeft) await waitFor(earlier, signal);
    setTimeout(change.end, LONGEST_WAIT_MS);
  },
  onResponse({ response, id }) {
    const change = underWay.get(id);
    if (!change) return;
    const end = () => endChange(id, change);
    response.clone().arrayBuffer().then(end, end);
  },
  onError({ id }) {
    const change = underWay.get(id);
    if (change) endChange(id, change);
  },
};

function beginChange(method: string, address: string): OwnChange {
  let end = () => {};
  const isOver = new Promise<void>((resolve) => {
    end = resolve;
  });
  return { method, address, isOver, end };
}

function endChange(id: string, { end }: OwnChange): void {
  underWay.delete(id);
  answered += 1;
  end();
  if (areOwnChangesUnderWay()) return;
  const reads = [...waitingReads];
  waitingReads.clear();
  for (const read of reads) read();
}

/** Who closes the page meanwhile has made the later change all the same. */
async function waitFor(earlier: readonly OwnChange[], signal: AbortSignal): Promise<void> {
  const listening = new AbortController();
  const isGivenUp = new Promise<void>((resolve) => {
    const giveUp = () => resolve();
    signal.addEventListener("abort", giveUp, { signal: listening.signal });
    window.addEventListener("pagehide", giveUp, { signal: listening.signal });
  });
  await Promise.race([Promise.all(earlier.map(({ isOver }) => isOver)), isGivenUp]);
  listening.abort();
}
