/*
 * Keeps the sample provider's one-time codes between a person's consent and the exchange by the
 * client. The store holds only a digest, so the code itself exists just in what `createCode`
 * returns.
 */
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { digest, meetsChallenge, newSecret } from "../sessions/secrets";
import { collection, type StoredRecord } from "../store/store";

/** What somebody allowed on the sample provider's page; the id is the code's digest. */
interface AllowedCode extends StoredRecord {
  readonly service: string;
  readonly client_id: string;
  readonly redirect_uri: string;
  readonly code_challenge: string;
  readonly email: string;
  readonly workspace: string;
  readonly expires_at: number;
}

const codes = collection<AllowedCode>("sample-codes");

const LIFETIME_MS = MINUTE_MS;

export function createCode(
  { store, clock }: ServiceContext,
  allowed: Omit<AllowedCode, "id" | "expires_at">,
): string {
  // Expired codes are cleared here, whenever a new one is made.
  for (const old of codes(store).list()) if (old.expires_at < clock.now()) codes(store).remove(old.id);
  const code = newSecret();
  codes(store).put({ ...allowed, id: digest(code), expires_at: clock.now() + LIFETIME_MS });
  return code;
}

/** Any attempt uses the code up. */
export function redeemCode(
  { store, clock }: ServiceContext,
  sample: string,
  form: URLSearchParams,
): AllowedCode | undefined {
  const allowed = codes(store).get(digest(form.get("code") ?? ""));
  if (!allowed) return undefined;
  // Removed before the checks, so a second try with the right values finds nothing.
  codes(store).remove(allowed.id);
  // A code made at 09:00:00 still works at exactly 09:01:00, but not after.
  const isRight =
    allowed.service === sample &&
    allowed.expires_at >= clock.now() &&
    meetsChallenge(form.get("code_verifier") ?? "", allowed.code_challenge) &&
    allowed.client_id === form.get("client_id") &&
    allowed.redirect_uri === form.get("redirect_uri");
  // Unknown, expired and mismatched codes all give undefined, so the caller can't tell them apart.
  return isRight ? allowed : undefined;
}
