import type { Clock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { collection, type Store, type StoredRecord } from "../store/store";
import { digest, meetsChallenge, newSecret } from "./secrets";

/** A sign-in of the desktop client that waits to be traded for an access token. Its id is the token's digest. */
interface PendingExchange extends StoredRecord {
  readonly user_id: string;
  readonly code_challenge: string;
  readonly expires_at: number;
}

const pendingExchanges = collection<PendingExchange>("pending-exchanges");

const LIFETIME_MS = 5 * MINUTE_MS;

export function createExchangeToken(
  store: Store,
  clock: Clock,
  userId: string,
  codeChallenge: string,
): string {
  const now = clock.now();
  for (const old of pendingExchanges(store).list()) {
    if (old.expires_at < now) pendingExchanges(store).remove(old.id);
  }
  const token = newSecret();
  pendingExchanges(store).put({
    id: digest(token),
    user_id: userId,
    code_challenge: codeChallenge,
    expires_at: now + LIFETIME_MS,
  });
  return token;
}

/**
 * The user whose sign-in the token stands for, when the verifier is the one whose S256 challenge began it.
 * Any attempt uses the token up: a wrong verifier means that somebody else holds it.
 */
export function redeemExchangeToken(
  store: Store,
  clock: Clock,
  token: string,
  verifier: string,
): string | undefined {
  const pending = pendingExchanges(store).get(digest(token));
  if (!pending) return undefined;
  pendingExchanges(store).remove(pending.id);
  if (pending.expires_at < clock.now()) return undefined;
  return meetsChallenge(verifier, pending.code_challenge) ? pending.user_id : undefined;
}
