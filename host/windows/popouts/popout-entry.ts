import type { PopoutWindowEntry } from "@/host/settings/keys";
import { checkAddress } from "@/shared/address/check-address";
import { isRectangle } from "../main-window/window-bounds";

const HOME_PATH = "/home";
const MAX_PATH_LENGTH = 4000;
/** It becomes an argument of the page's bridge script and part of a storage key. */
const POPOUT_ID = /^[\w-]{1,80}$/;

/** The route of a window or tab, which pages and the settings file name. What is no path of the client leads home. */
export function clientRoute(path: unknown): string {
  if (typeof path !== "string" || path === "" || path.length > MAX_PATH_LENGTH || URL.canParse(path)) {
    return HOME_PATH;
  }
  const checked = checkAddress(path.startsWith("/") ? path : `/${path}`);
  return checked?.kind === "path" ? checked.href : HOME_PATH;
}

export function isPopoutId(id: unknown): id is string {
  return typeof id === "string" && POPOUT_ID.test(id);
}

/** The entries of the settings file that still describe a window. */
export function readPopoutEntries(stored: unknown): PopoutWindowEntry[] {
  if (!Array.isArray(stored)) return [];
  return stored.flatMap((entry: Partial<PopoutWindowEntry> | null) => {
    if (!entry || !isPopoutId(entry.id) || !isRectangle(entry.bounds)) return [];
    const { id, path, bounds, userId } = entry;
    return [{ id, path: clientRoute(path), bounds, ...(typeof userId === "string" && { userId }) }];
  });
}
