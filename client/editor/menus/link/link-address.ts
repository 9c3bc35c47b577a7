import { isInAppHref } from "@/client/core/links/link-address";

const WITH_SCHEME = /^\S+:\S+$/;
const LIKE_ADDRESS = /^\S+(?::\/\/|\.)\S+$/;

/** An address such as "server:8080", whose beginning is a host and no scheme. Such servers are seldom encrypted. */
const HOST_WITH_PORT = /^[\w.-]+:\d+(?:[/?#]|$)/;

/** The address that somebody meant who typed this: a bare one lies on the web. */
export function completeAddress(text: string): string {
  const address = text.trim();
  if (HOST_WITH_PORT.test(address)) return `http://${address}`;
  return WITH_SCHEME.test(address) || isInAppHref(address) ? address : `https://${address}`;
}

/** Whether a completed address can lead anywhere at all. */
export function isAddress(address: string): boolean {
  if (isInAppHref(address)) return true;
  // Chromium makes a host of any words.
  return URL.canParse(address) && !new URL(address).host.includes("%");
}

/** Whether a text looks like an address itself. */
export function looksLikeAddress(text: string): boolean {
  return LIKE_ADDRESS.test(text.trim());
}
