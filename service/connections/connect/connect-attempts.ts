import type { Clock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { digest, newSecret } from "../../sessions/secrets";
import { collection, type Store, type StoredRecord } from "../../store/store";
import type { ConnectTarget } from "./connect-target";
import { newVerifier } from "./oauth-client";

/** A sign-in elsewhere that hasn't come back yet. Its id is the digest of the `state` that travels along. */
interface ConnectAttempt extends StoredRecord {
  /** Only the browser that began it may end it: else somebody could slip their own account to another person. */
  readonly session_id: string;
  readonly user_id: string;
  readonly target: ConnectTarget;
  readonly verifier: string;
  readonly redirect_uri: string;
  readonly flow: "app" | "web";
  readonly expires_at: number;
}

const attempts = collection<ConnectAttempt>("connect-attempts");

const LIFETIME_MS = 15 * MINUTE_MS;

interface Ground {
  readonly store: Store;
  readonly clock: Clock;
}

type NewAttempt = Omit<ConnectAttempt, "id" | "verifier" | "expires_at">;

export function beginAttempt({ store, clock }: Ground, attempt: NewAttempt) {
  const now = clock.now();
  for (const old of attempts(store).list()) if (old.expires_at < now) attempts(store).remove(old.id);
  const state = newSecret();
  const verifier = newVerifier();
  attempts(store).put({ ...attempt, id: digest(state), verifier, expires_at: now + LIFETIME_MS });
  return { state, verifier };
}

/** What a `state` stands for. It can be used once. */
export function endAttempt({ store, clock }: Ground, state: string): ConnectAttempt | undefined {
  const attempt = attempts(store).get(digest(state));
  if (!attempt) return undefined;
  attempts(store).remove(attempt.id);
  return attempt.expires_at >= clock.now() ? attempt : undefined;
}
