import { createHash, randomBytes, timingSafeEqual } from "node:crypto";

/** What begins a sign-in with PKCE: a base64url SHA-256 digest without padding. */
export const CODE_CHALLENGE = /^[\w-]{43}$/;

/** A secret that nobody guesses. */
export function newSecret(): string {
  return randomBytes(32).toString("base64url");
}

/** Secrets are kept as digests only: whoever reads the records can't sign in with them. */
export function digest(secret: string): string {
  return createHash("sha256").update(secret).digest("base64url");
}

/** Takes as long whichever letter differs. */
export function isSameSecret(shown: string, expected: string): boolean {
  return timingSafeEqual(Buffer.from(digest(shown)), Buffer.from(digest(expected)));
}

/** Whether whoever ends a sign-in is the one who began it with this S256 challenge. */
export function meetsChallenge(verifier: string, codeChallenge: string): boolean {
  const shown = Buffer.from(digest(verifier));
  const expected = Buffer.from(codeChallenge);
  return shown.length === expected.length && timingSafeEqual(shown, expected);
}
