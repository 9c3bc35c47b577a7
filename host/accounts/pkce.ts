import { createHash, randomBytes } from "node:crypto";

/** 43 characters, the least that the service accepts: 256 bits no one can guess. */
const VERIFIER_BYTES = 32;

/** A secret that stays here until the service's exchange token comes back. */
export function createCodeVerifier(): string {
  return randomBytes(VERIFIER_BYTES).toString("base64url");
}

/** What the login address tells of the verifier (method S256). */
export function codeChallengeOf(verifier: string): string {
  return createHash("sha256").update(verifier).digest("base64url");
}
