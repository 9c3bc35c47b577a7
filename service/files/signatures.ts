import { createHmac, randomBytes, timingSafeEqual } from "node:crypto";
import { DAY_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { collection, type Store, type StoredRecord } from "../store/store";

interface SigningKey extends StoredRecord {
  readonly key: string;
}

type Purpose =
  "read" | "upload" | "preview" | "app" | "listen" | "sample" | "webhook" | "mcp-client" | "identity-setup";

const keys = collection<SigningKey>("signing-keys");

/** In place of the time at which others end. */
const NEVER = Number.MAX_SAFE_INTEGER;

/**
 * The query of an address that carries its own access. It ends in one to two days and stays the same for a day:
 * an address that changed with every answer would make the browser load each picture anew.
 */
export function signedQuery({ store, clock }: ServiceContext, purpose: Purpose, id: string): string {
  const expires = signedQueryEnds({ clock });
  return `expires=${expires}&signature=${signature(store, purpose, id, expires)}`;
}

/** When those that are made today end. */
export function signedQueryEnds({ clock }: Pick<ServiceContext, "clock">): number {
  return Math.floor(clock.now() / DAY_MS) * DAY_MS + 2 * DAY_MS;
}

export function isSignedFor(
  { store, clock }: ServiceContext,
  purpose: Purpose,
  id: string,
  query: URLSearchParams,
): boolean {
  const expires = Number(query.get("expires"));
  return isCurrent({ store, clock }, purpose, id, expires, query.get("signature"));
}

/** A credential that ends by itself, for what knows no sessions. */
export function signedToken(
  { store, clock }: ServiceContext,
  purpose: Purpose,
  id: string,
  lifetimeMs: number,
): string {
  const expires = Math.floor(clock.now() + lifetimeMs);
  return [id, expires, signature(store, purpose, id, expires)].join(".");
}

export function isSignedToken(service: ServiceContext, purpose: Purpose, token: string): boolean {
  return readSignedToken(service, purpose, token) !== undefined;
}

/** The id for which such a credential was made; undefined for any other text, and once it has ended. */
export function readSignedToken(
  service: ServiceContext,
  purpose: Purpose,
  token: string,
): string | undefined {
  const [id = "", expires, given] = token.split(".");
  return isCurrent(service, purpose, id, Number(expires), given) ? id : undefined;
}

/** A part of an address that nobody guesses and that stays the same for good. */
export function lastingToken(store: Store, purpose: Purpose, id: string): string {
  return [id, signature(store, purpose, id, NEVER)].join(".");
}

/** The id for which a lasting token was made; undefined for any other text. */
export function readLastingToken(
  service: ServiceContext,
  purpose: Purpose,
  token: string,
): string | undefined {
  const [id = "", given] = token.split(".");
  return isCurrent(service, purpose, id, NEVER, given) ? id : undefined;
}

function isCurrent(
  { store, clock }: Pick<ServiceContext, "store" | "clock">,
  purpose: Purpose,
  id: string,
  expires: number,
  given: string | null | undefined,
): boolean {
  if (!Number.isSafeInteger(expires) || expires < clock.now()) return false;
  const expected = Buffer.from(signature(store, purpose, id, expires));
  const shown = Buffer.from(given ?? "");
  return expected.length === shown.length && timingSafeEqual(expected, shown);
}

function signature(store: Store, purpose: Purpose, id: string, expires: number): string {
  const { key } =
    keys(store).get("signing") ?? keys(store).put({ id: "signing", key: randomBytes(32).toString("base64") });
  return createHmac("sha256", key).update(`${purpose}\n${id}\n${expires}`).digest("base64url");
}
