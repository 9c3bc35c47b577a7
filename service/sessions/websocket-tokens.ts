import type { Clock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { digest, newSecret } from "./secrets";

interface SocketPass {
  readonly sessionId: string;
  readonly expiresAt: number;
}

/** Clients use a token again for a minute; sockets are opened soon after. They needn't outlive a restart. */
const LIFETIME_MS = 5 * MINUTE_MS;

const passes = new Map<string, SocketPass>();

export function createWebsocketToken(clock: Clock, sessionId: string): string {
  const now = clock.now();
  for (const [key, pass] of passes) if (pass.expiresAt < now) passes.delete(key);
  const token = newSecret();
  passes.set(digest(token), { sessionId, expiresAt: now + LIFETIME_MS });
  return token;
}

/** The session that a token was made for, if it still counts. */
export function redeemWebsocketToken(clock: Clock, token: string): string | undefined {
  const pass = passes.get(digest(token));
  return pass && pass.expiresAt >= clock.now() ? pass.sessionId : undefined;
}
