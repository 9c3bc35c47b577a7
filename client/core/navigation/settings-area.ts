import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";

const PREVIOUS_LOCATION = {
  key: "previous-location-before-settings",
  storageType: "sessionStorage",
} as const;

const SETTINGS_PATH = /^\/((settings|about|debug)(\/|$)|users\/)/;

interface PageLocation {
  readonly pathname: string;
  /** With its question mark. */
  readonly searchStr: string;
}

/** Whether a page belongs to the settings and shows their sidebar. */
export function isSettingsPath(path: string): boolean {
  return SETTINGS_PATH.test(path);
}

/** Keeps the page that the user leaves for the settings. Moving between settings pages changes nothing. */
export function rememberLocationBeforeSettings({ pathname, searchStr }: PageLocation): void {
  if (!isSettingsPath(pathname)) setStorageItem({ ...PREVIOUS_LOCATION, value: pathname + searchStr });
}

/** Where this window was before the settings; nothing if they were its first page. */
export function locationBeforeSettings(): string | null {
  return getStorageItem<string>(PREVIOUS_LOCATION);
}
