import type { ServiceContext } from "../context";
import { isDesktopOrigin } from "../trial-desk/desktop-clients";

const LOOPBACK_NAMES: ReadonlySet<string> = new Set(["localhost", "127.0.0.1", "[::1]"]);

/** False for a name that somebody pointed at this machine from outside, to reach the service through a page. */
export function isLoopbackHost(host: string | null | undefined): boolean {
  return host != null && LOOPBACK_NAMES.has(host.replace(/:\d+$/, ""));
}

/** The service's own origin, under each name of this machine. */
export function isOwnOrigin(service: ServiceContext, origin: string): boolean {
  const url = parse(origin);
  if (url?.protocol !== "http:") return false;
  return LOOPBACK_NAMES.has(url.hostname) && url.port === new URL(service.address).port;
}

/** The client's own origins: the service's pages, and those of a desktop client on this machine. */
export function isClientOrigin(service: ServiceContext, origin: string): boolean {
  return isOwnOrigin(service, origin) || isDesktopOrigin(service.store, origin);
}

/** Where a sign-in may return to; anything else ends on the start page. */
export function safeReturnAddress(service: ServiceContext, address: string | null | undefined): string {
  const url = address ? parse(address, service.address) : undefined;
  return url && isClientOrigin(service, url.origin) ? url.href : "/";
}

function parse(address: string, base?: string): URL | undefined {
  return URL.canParse(address, base) ? new URL(address, base) : undefined;
}
