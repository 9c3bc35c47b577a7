/*
 * Issues tokens for outside systems and later turns a shown token back into the organisation it
 * stands for. Creating stores only a digest, and redeeming digests what was shown and looks for
 * the same value. Both must therefore digest the whole token, prefix included.
 */
import type { ApiToken } from "@/api/types";
import { API_TOKEN_PREFIX } from "@/shared/audit/api-token-prefix";
import type { Clock } from "@/shared/clock";
import { createId } from "@/shared/identifiers";
import { digest, newSecret } from "../sessions/secrets";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import type { Person } from "./people";

/** What an outside system shows in place of a signed-in person. */
export interface ApiTokenRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly scopes: ApiToken["scopes"];
  /** The token's digest. The token itself is kept nowhere. */
  readonly secret: string;
  readonly last4: string;
  readonly created_at: string;
  /**
   * Null until the token is first redeemed.
   */
  readonly last_used_at: string | null;
}

export const apiTokens = collection<ApiTokenRecord>("api-tokens");

/**
 * Finds records by digest, since the plain token can't be searched for.
 */
const tokensWith = lookup(apiTokens, ({ secret }) => secret);

interface Ground {
  readonly store: Store;
  readonly clock: Clock;
}

export function createApiToken(
  { store, clock }: Ground,
  creator: Person,
  { name, scopes }: Pick<ApiTokenRecord, "name" | "scopes">,
): { readonly token: string; readonly record: ApiTokenRecord } {
  const token = API_TOKEN_PREFIX + newSecret();
  const record = apiTokens(store).put({
    id: createId("token"),
    organization_id: creator.organization_id,
    name,
    scopes,
    secret: digest(token),
    last4: token.slice(-4),
    created_at: clock.iso(),
    last_used_at: null,
  });
  // The caller must pass the token on now: the record can't give it back.
  return { token, record };
}

/** The organisation whose events the token may read. Every use is noted. */
export function redeemApiToken(
  { store, clock }: Ground,
  token: string | undefined,
  scope: ApiToken["scopes"][number],
): string | undefined {
  // Also ends here for a missing token, before any digest is made.
  if (!token?.startsWith(API_TOKEN_PREFIX)) return undefined;
  const [record] = tokensWith(store, digest(token));
  // An unknown token and a missing scope get the same answer, and neither changes `last_used_at`.
  if (!record?.scopes.includes(scope)) return undefined;
  apiTokens(store).patch(record.id, { last_used_at: clock.iso() });
  return record.organization_id;
}

export function apiTokenAnswer({
  id,
  name,
  scopes,
  last4,
  created_at,
  last_used_at,
}: ApiTokenRecord): ApiToken {
  // Fields are named one by one, so that the digest stays out of the answer.
  return { id, name, scopes, token_prefix: API_TOKEN_PREFIX, token_last4: last4, created_at, last_used_at };
}
