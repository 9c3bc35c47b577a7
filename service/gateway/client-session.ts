import type { ServiceContext } from "../context";
import { readSessionCookie } from "../sessions/cookie";
import { findBrowserSession, findDesktopSession, type Session } from "../sessions/sessions";
import { isOwnOrigin } from "./origins";

interface Credentials {
  readonly accessToken: string | undefined;
  readonly origin: string | null | undefined;
  readonly cookie: string | null | undefined;
}

/** The session for which a client asks. */
export function findClientSession(
  service: ServiceContext,
  { accessToken, origin, cookie }: Credentials,
): Session | undefined {
  if (accessToken) return findDesktopSession(service.store, accessToken);
  // A cookie comes along with requests of any page on this machine: it counts for the service's own only.
  if (origin != null && !isOwnOrigin(service, origin)) return undefined;
  return findBrowserSession(service, readSessionCookie(service, cookie));
}
