import type { Clock } from "@/shared/clock";
import { createId } from "@/shared/identifiers";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { digest, newSecret } from "./secrets";

/** One account signed in to one client. */
export interface Session extends StoredRecord {
  readonly user_id: string;
  readonly client: "browser" | "desktop";
  /** Digest of the browser's cookie, which all its sessions share, or of the desktop client's access token. */
  readonly secret: string;
  /** Of a browser's sessions the one that requests act for. A desktop session is always active. */
  readonly active: boolean;
  readonly created_at: string;
}

export const sessions = collection<Session>("sessions");

/** A browser forgets its cookie after so long, and the sessions behind it end. A desktop client stays signed in. */
export const BROWSER_SESSION_S = 90 * 24 * 3600;

const sessionsWith = lookup(sessions, ({ secret }) => secret);

interface Ground {
  readonly store: Store;
  readonly clock: Clock;
}

/** A session that still counts. */
export function findSession({ store, clock }: Ground, id: string): Session | undefined {
  const session = sessions(store).get(id);
  return session && !hasEnded(session, clock) ? session : undefined;
}

/** The accounts that are signed in to the same client: those behind a browser's cookie, or the desktop's one. */
export function sessionsBeside({ store, clock }: Ground, { secret }: Pick<Session, "secret">): Session[] {
  return sessionsWith(store, secret).filter((session) => !hasEnded(session, clock));
}

export function findBrowserSession(ground: Ground, cookie: string | undefined): Session | undefined {
  return browserSessions(ground, cookie).find((session) => session.active);
}

/** All accounts that are signed in to the browser with this cookie. */
export function browserSessions(ground: Ground, cookie: string | undefined): Session[] {
  if (!cookie) return [];
  return sessionsBeside(ground, { secret: digest(cookie) }).filter(({ client }) => client === "browser");
}

function hasEnded({ client, created_at }: Session, clock: Clock): boolean {
  return client === "browser" && clock.now() > Date.parse(created_at) + BROWSER_SESSION_S * 1000;
}

export function findDesktopSession(store: Store, accessToken: string): Session | undefined {
  return sessionsWith(store, digest(accessToken)).find(({ client }) => client === "desktop");
}

/**
 * Signs a person in to a browser and answers its new cookie. The cookie changes with every sign-in, so that one
 * planted before is worth nothing; with `keepOthers` the browser's other accounts move over to it.
 */
export function signInBrowser(
  ground: Ground,
  userId: string,
  previousCookie: string | undefined,
  keepOthers: boolean,
): string {
  const { store, clock } = ground;
  const cookie = newSecret();
  const secret = digest(cookie);
  store.transaction(() => {
    for (const session of sessions(store).list())
      if (hasEnded(session, clock)) sessions(store).remove(session.id);
    for (const session of browserSessions(ground, previousCookie)) {
      if (keepOthers && session.user_id !== userId) {
        sessions(store).patch(session.id, { secret, active: false });
      } else sessions(store).remove(session.id);
    }
    sessions(store).put(newSession("browser", userId, secret, clock));
  });
  return cookie;
}

export function signInDesktop({ store, clock }: Ground, userId: string): string {
  const accessToken = newSecret();
  sessions(store).put(newSession("desktop", userId, digest(accessToken), clock));
  return accessToken;
}

/** Makes another account of the same browser the active one. False when it is so already. */
export function activate(store: Store, session: Session): boolean {
  if (session.active) return false;
  store.transaction(() => {
    for (const other of sessionsWith(store, session.secret)) {
      if (other.active) sessions(store).patch(other.id, { active: false });
    }
    sessions(store).patch(session.id, { active: true });
  });
  return true;
}

/** Ends a session. In a browser the next remaining account becomes the active one and is answered. */
export function endSession(ground: Ground, session: Session): Session | undefined {
  const { store } = ground;
  sessions(store).remove(session.id);
  if (!session.active) return undefined;
  const [next] = sessionsBeside(ground, session);
  return next && sessions(store).patch(next.id, { active: true });
}

function newSession(client: Session["client"], userId: string, secret: string, clock: Clock): Session {
  const created = clock.iso();
  return { id: createId("session"), user_id: userId, client, secret, active: true, created_at: created };
}
