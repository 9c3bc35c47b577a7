import type { Clock } from "@/shared/clock";
import { createId } from "@/shared/identifiers";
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

interface Ground {
  readonly store: Store;
  readonly clock: Clock;
}

export function browserSessions(store: Store, cookie: string | undefined): Session[] {
  if (!cookie) return [];
  const secret = digest(cookie);
  return sessions(store)
    .list()
    .filter((session) => session.client === "browser" && session.secret === secret);
}

export function findBrowserSession(store: Store, cookie: string | undefined): Session | undefined {
  return browserSessions(store, cookie).find((session) => session.active);
}

export function findDesktopSession(store: Store, accessToken: string): Session | undefined {
  const secret = digest(accessToken);
  return sessions(store)
    .list()
    .find((session) => session.client === "desktop" && session.secret === secret);
}

/**
 * Signs a person in to a browser and answers its new cookie. The cookie changes with every sign-in, so that one
 * planted before is worth nothing; with `keepOthers` the browser's other accounts move over to it.
 */
export function signInBrowser(
  { store, clock }: Ground,
  userId: string,
  previousCookie: string | undefined,
  keepOthers: boolean,
): string {
  const cookie = newSecret();
  const secret = digest(cookie);
  store.transaction(() => {
    for (const session of browserSessions(store, previousCookie)) {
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
    for (const other of sessions(store).list()) {
      if (other.secret === session.secret && other.active) sessions(store).patch(other.id, { active: false });
    }
    sessions(store).patch(session.id, { active: true });
  });
  return true;
}

/** Ends a session. In a browser the next remaining account becomes the active one and is answered. */
export function endSession(store: Store, session: Session): Session | undefined {
  sessions(store).remove(session.id);
  if (!session.active) return undefined;
  const next = sessions(store)
    .list()
    .find((other) => other.secret === session.secret);
  return next && sessions(store).patch(next.id, { active: true });
}

function newSession(client: Session["client"], userId: string, secret: string, clock: Clock): Session {
  const created = new Date(clock.now()).toISOString();
  return { id: createId("session"), user_id: userId, client, secret, active: true, created_at: created };
}
