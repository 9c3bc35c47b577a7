import { useSyncExternalStore } from "react";

const TICK_MS = 1_000;

/** One clock for all views, which runs while anybody looks at it. */
const watchers = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;
let nowMs = Date.now();

/** The time in epoch milliseconds, each second anew while `enabled`. With larger steps the view is drawn less often. */
export function useNowMs(enabled: boolean, stepMs = 1): number {
  const readClock = () => nowMs - (nowMs % stepMs);
  return useSyncExternalStore(enabled ? watchClock : ignoreClock, readClock);
}

function watchClock(onTick: () => void): () => void {
  if (watchers.size === 0) {
    nowMs = Date.now();
    timer = setInterval(tick, TICK_MS);
  }
  watchers.add(onTick);
  return () => {
    watchers.delete(onTick);
    if (watchers.size === 0) clearInterval(timer);
  };
}

function tick(): void {
  nowMs = Date.now();
  for (const onTick of watchers) onTick();
}

function ignoreClock(): () => void {
  return () => {};
}
