/*
 * Builds and reads the cookie that carries a browser's session secret. Both directions take the
 * name from the same helper, so a cookie set for one port is found again on that port only.
 */
import type { ServiceContext } from "../context";
import { BROWSER_SESSION_S } from "./sessions";

/** Browsers share cookies between ports: the name keeps copies of the service apart. */
function cookieName(service: ServiceContext): string {
  return `korvel_session_${new URL(service.address).port}`;
}

export function readSessionCookie(
  service: ServiceContext,
  header: string | null | undefined,
): string | undefined {
  const start = `${cookieName(service)}=`;
  const pair = header?.split("; ").find((part) => part.startsWith(start));
  // An empty value counts as no cookie.
  return pair?.slice(start.length) || undefined;
}

export function sessionCookie(service: ServiceContext, value: string): string {
  return `${cookieName(service)}=${value}; Path=/; HttpOnly; SameSite=Lax; Max-Age=${BROWSER_SESSION_S}`;
}
