import type { Clock } from "@/shared/clock";
import { HOUR_MS, MINUTE_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import { type Person, people } from "../../records/people";
import { digest, meetsChallenge, newSecret } from "../../sessions/secrets";
import { BROWSER_SESSION_S } from "../../sessions/sessions";
import { lookup } from "../../store/record-index";
import { collection, type Store, type StoredRecord } from "../../store/store";

/** What a person allowed an AI tool. */
interface Allowance {
  /** One for each time that somebody allows it. */
  readonly allowance_id: string;
  readonly user_id: string;
  /** Digest of the client's id. */
  readonly client: string;
}

/** Something that a tool shows in place of the person. Its id is the digest of what the tool holds. */
interface Credential extends StoredRecord, Allowance {
  readonly kind: "access" | "refresh";
  readonly expires_at: number;
}

/** What a tool gets its first tokens for. */
interface Code extends StoredRecord, Allowance {
  readonly kind: "code";
  readonly expires_at: number;
  readonly redirect_uri: string;
  readonly code_challenge: string;
}

const credentials = collection<Credential | Code>("mcp-credentials");

const credentialsOf = lookup(credentials, ({ user_id }) => user_id);
const credentialsFor = lookup(credentials, ({ allowance_id }) => allowance_id);

const CODE_MS = MINUTE_MS;
const ACCESS_MS = HOUR_MS;
/** A tool that nobody uses for so long has to ask again. */
const REFRESH_MS = BROWSER_SESSION_S * 1000;
/** Several windows of a tool may renew at once, or the answer may get lost. */
const RENEWED_MS = MINUTE_MS;

interface Ground {
  readonly store: Store;
  readonly clock: Clock;
}

interface AllowedRequest {
  readonly clientId: string;
  readonly redirectUri: string;
  readonly codeChallenge: string;
}

export function createCode(
  { store, clock }: Ground,
  person: Person,
  { clientId, redirectUri, codeChallenge }: AllowedRequest,
): string {
  const now = clock.now();
  for (const old of credentials(store).list()) if (old.expires_at < now) credentials(store).remove(old.id);
  const code = newSecret();
  credentials(store).put({
    id: digest(code),
    kind: "code",
    allowance_id: createId("allowance"),
    user_id: person.id,
    client: digest(clientId),
    expires_at: now + CODE_MS,
    redirect_uri: redirectUri,
    code_challenge: codeChallenge,
  });
  return code;
}

/** The first tokens. Any attempt uses the code up. */
export function redeemCode(
  ground: Ground,
  { clientId, redirectUri }: Pick<AllowedRequest, "clientId" | "redirectUri">,
  code: string,
  verifier: string,
) {
  const allowed = find(ground, code, "code");
  if (allowed?.kind !== "code") return undefined;
  credentials(ground.store).remove(allowed.id);
  const isRight =
    allowed.client === digest(clientId) &&
    allowed.redirect_uri === redirectUri &&
    meetsChallenge(verifier, allowed.code_challenge);
  return isRight ? createTokens(ground, allowed) : undefined;
}

/** The next tokens, for the refresh token that came with the last ones. */
export function renewTokens(ground: Ground, clientId: string, refreshToken: string) {
  const held = find(ground, refreshToken, "refresh");
  if (held?.client !== digest(clientId)) return undefined;
  const expires_at = Math.min(held.expires_at, ground.clock.now() + RENEWED_MS);
  credentials(ground.store).patch(held.id, { expires_at });
  return createTokens(ground, held);
}

/** Whom a tool's access token stands for, and the allowance behind it. */
export function findAllowance(ground: Ground, accessToken: string) {
  const held = find(ground, accessToken, "access");
  const person = held && people(ground.store).get(held.user_id);
  return person && { person, id: held.allowance_id };
}

/** Ends what the tool was allowed that holds this token. */
export function endAllowance({ store }: Ground, clientId: string, token: string): void {
  const held = credentials(store).get(digest(token));
  if (held?.client === digest(clientId)) removeAll(store, credentialsFor(store, held.allowance_id));
}

/** Ends all that a person allowed AI tools. */
export function endAllowancesOf(store: Store, userId: string): void {
  removeAll(store, credentialsOf(store, userId));
}

function find({ store, clock }: Ground, secret: string, kind: (Credential | Code)["kind"]) {
  const held = credentials(store).get(digest(secret));
  const isCurrent = held?.kind === kind && held.expires_at >= clock.now();
  return isCurrent && people(store).get(held.user_id)?.status === "active" ? held : undefined;
}

function createTokens({ store, clock }: Ground, { allowance_id, user_id, client }: Allowance) {
  const create = (kind: Credential["kind"], lifetimeMs: number) => {
    const token = newSecret();
    const expires_at = clock.now() + lifetimeMs;
    credentials(store).put({ id: digest(token), kind, allowance_id, user_id, client, expires_at });
    return token;
  };
  return store.transaction(() => ({
    access_token: create("access", ACCESS_MS),
    token_type: "Bearer",
    expires_in: ACCESS_MS / 1000,
    refresh_token: create("refresh", REFRESH_MS),
  }));
}

function removeAll(store: Store, held: readonly StoredRecord[]): void {
  store.transaction(() => {
    for (const { id } of held) credentials(store).remove(id);
  });
}
