import { checkAddress } from "@/shared/address/check-address";

interface LinkSurroundings {
  readonly isDesktopClient: boolean;
  /** Where the client's pages are found on the web, such as "https://app.example.com". */
  readonly webBaseUrl: string;
}

/** At the same address the service answers these itself: they lead to no page of the client. */
const SERVICE_PATHS = /^\/(api|auth|integrations|trial-desk|download)(\/|$)/;

/** The title may follow, so that people can read the address. */
const CANVAS_PATH = /^\/m\/([^/?#]+)(?:\/[^/?#]*)?(?:[?#]|$)/;
const FOLDER_PATH = /^\/folders\/([^/?#]+)\/?(?:[?#]|$)/;

/**
 * The address that a rendered link carries; none when it must not be followed. Links to the client's own pages
 * become a route of the window in the desktop client and an address of the web app in a browser.
 */
export function resolveLinkHref(
  address: string,
  { isDesktopClient, webBaseUrl }: LinkSurroundings,
): string | undefined {
  const path = appPath(address, webBaseUrl);
  if (path !== undefined) return isDesktopClient ? `#${path}` : webAddress(path, webBaseUrl);
  const checked = checkAddress(address);
  return checked?.kind === "path" ? webAddress(checked.href, webBaseUrl) : checked?.href;
}

/** The client's own pages open in place, everything else in a browsing context of its own. */
export function linkTargetFor(address: string, webBaseUrl: string): "_self" | "_blank" {
  return isInAppHref(address, webBaseUrl) ? "_self" : "_blank";
}

/** Whether the address leads to a page of the client. Without a base only paths and routes can. */
export function isInAppHref(address: string, webBaseUrl?: string): boolean {
  return appPath(address, webBaseUrl) !== undefined;
}

export function canvasIdFromHref(address: string, webBaseUrl: string): string | undefined {
  return recordId(appPath(address, webBaseUrl), CANVAS_PATH);
}

export function folderIdFromHref(address: string, webBaseUrl: string): string | undefined {
  return recordId(appPath(address, webBaseUrl), FOLDER_PATH);
}

/** The path of the client's page that an address leads to, with query and fragment. */
export function appPath(address: string, webBaseUrl?: string): string | undefined {
  const text = address.trim();
  const checked = checkAddress(text.startsWith("#/") ? text.slice(1) : text);
  const path =
    checked?.kind === "web"
      ? pathUnder(checked.href, webBaseUrl)
      : checked?.kind === "path"
        ? checked.href
        : undefined;
  return path === undefined || SERVICE_PATHS.test(path) ? undefined : path;
}

/** The address of a page of the client on the web. */
export function webAddress(path: string, webBaseUrl: string): string {
  return webBaseUrl.replace(/\/$/, "") + path;
}

function pathUnder(href: string, webBaseUrl: string | undefined): string | undefined {
  if (!webBaseUrl || !URL.canParse(webBaseUrl)) return undefined;
  const url = new URL(href);
  const base = new URL(webBaseUrl);
  const root = base.pathname.replace(/\/$/, "");
  if (url.origin !== base.origin || !`${url.pathname}/`.startsWith(`${root}/`)) return undefined;
  return (url.pathname.slice(root.length) || "/") + url.search + url.hash;
}

function recordId(path: string | undefined, pattern: RegExp): string | undefined {
  const segment = path?.match(pattern)?.[1];
  return segment && decodeSegment(segment);
}

/** Nothing for a broken escape: such an address names no record. */
export function decodeSegment(segment: string): string | undefined {
  try {
    return decodeURIComponent(segment);
  } catch {
    return undefined;
  }
}
