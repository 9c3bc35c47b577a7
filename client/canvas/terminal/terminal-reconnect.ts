/** So often a connection is tried again before a shell has answered. */
export const TERMINAL_MAX_RECONNECTS = 10;

/** Ended by the shell, signed out, without the right to it, or without its chat: nothing to come back to. */
export const TERMINAL_FINAL_CLOSE_CODES: ReadonlySet<number> = new Set([1000, 4401, 4403, 4404]);

const MAX_DELAY_MS = 30_000;
/** So that not everybody comes back in the same moment. */
const SPREAD_MS = 1000;

export function terminalReconnectDelay(reconnects: number): number {
  return Math.min(1000 * 2 ** reconnects, MAX_DELAY_MS) + Math.random() * SPREAD_MS;
}
