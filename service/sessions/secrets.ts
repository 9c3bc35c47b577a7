import { createHash, randomBytes } from "node:crypto";

/** A secret that nobody guesses. */
export function newSecret(): string {
  return randomBytes(32).toString("base64url");
}

/** Secrets are kept as digests only: whoever reads the records can't sign in with them. */
export function digest(secret: string): string {
  return createHash("sha256").update(secret).digest("base64url");
}
