import { createHmac, randomBytes, timingSafeEqual } from "node:crypto";
import { collection, type Store } from "../store/store";

interface SigningKey {
  readonly id: "signing";
  readonly key: string;
}

const keys = collection<SigningKey>("signing-keys");

const DAY_MS = 24 * 3_600_000;

/**
 * An expiry at least a day ahead that stays the same for a day: an address that changed with every answer would
 * make the browser load each picture anew.
 */
export function steadyExpiry(now: number): number {
  return Math.floor(now / DAY_MS) * DAY_MS + 2 * DAY_MS;
}

export function sign(store: Store, purpose: string, id: string, expires: number): string {
  return createHmac("sha256", signingKey(store)).update(`${purpose}\n${id}\n${expires}`).digest("base64url");
}

export function isSigned(
  store: Store,
  purpose: string,
  id: string,
  expires: number,
  signature: string,
  now: number,
): boolean {
  if (!Number.isSafeInteger(expires) || expires < now) return false;
  const expected = Buffer.from(sign(store, purpose, id, expires));
  const given = Buffer.from(signature);
  return expected.length === given.length && timingSafeEqual(expected, given);
}

function signingKey(store: Store): string {
  const stored = keys(store).get("signing");
  return (stored ?? keys(store).put({ id: "signing", key: randomBytes(32).toString("base64") })).key;
}
