import type { ServiceContext } from "../context";
import { isSignedToken, signedToken } from "../files/signatures";

const LIFETIME_MS = 10 * 365 * 24 * 3_600_000;

/** Opens one sample service, as the token of a real one would. */
export function sampleToken(service: ServiceContext, key: string): string {
  return signedToken(service, "sample", key, LIFETIME_MS);
}

export function isSampleToken(service: ServiceContext, key: string, token: string): boolean {
  return token.startsWith(`${key}.`) && isSignedToken(service, "sample", token);
}
