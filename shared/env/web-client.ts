/**
 * Holds the client's names and tells by host name whether an address belongs to the web app.
 */
export const CLIENT_NAME = "korvel-client";
export const CLIENT_VERSION_NAME = "korvel-client-version";

const PRODUCTION_WEB_HOST = "korvel.example";
const DEVELOPMENT_WEB_HOST = "korvel-dev.example";
const PREVIEW_SLOTS = 10;

export const DEVELOPMENT_WEB_URL = `https://${DEVELOPMENT_WEB_HOST}`;

/**
 * Eleven names: the bare development host and `slot-1` to `slot-10` below it.
 */
const DEVELOPMENT_HOSTS: ReadonlySet<string> = new Set([
  DEVELOPMENT_WEB_HOST,
  ...Array.from({ length: PREVIEW_SLOTS }, (_, index) => `slot-${index + 1}.${DEVELOPMENT_WEB_HOST}`),
]);

/**
 * Compares the whole name, so `korvel-dev.example:443` doesn't count.
 */
export function isDevelopmentWebHost(host: string): boolean {
  return DEVELOPMENT_HOSTS.has(host);
}

/** Whether the hosted web app answers under this name. */
export function isKnownWebHost(host: string): boolean {
  return host === PRODUCTION_WEB_HOST || isDevelopmentWebHost(host);
}
