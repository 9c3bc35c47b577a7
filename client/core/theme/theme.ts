import { atom, getDefaultStore, useAtomValue } from "jotai";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import type { ThemePreference } from "@/shared/bridge/channels";

const THEME_KEY = "theme";

export type Theme = "light" | "dark";

export interface ThemeState {
  /** What the page shows. */
  readonly value: Theme;
  /** The user left the choice to the system. */
  readonly isSystem: boolean;
}

/** The window's theme. Only `initTheme` and `setTheme` write it. */
export const themeAtom = atom<ThemeState>({ value: "light", isSystem: true });

export function useTheme(): ThemeState {
  return useAtomValue(themeAtom);
}

/** Applies the stored choice before anything is drawn and follows the system. Gives the function that ends that. */
export function initTheme(): () => void {
  const preference = storedPreference();
  if (preference) applyTheme(preference);
  else setTheme("system");

  const systemTheme = darkSchemeQuery();
  const followSystem = () => {
    if (storedPreference() === "system") applyTheme("system");
  };
  systemTheme.addEventListener("change", followSystem);
  return () => systemTheme.removeEventListener("change", followSystem);
}

export function setTheme(preference: ThemePreference): void {
  setStorageItem({ key: THEME_KEY, value: preference });
  applyTheme(preference);
}

function applyTheme(preference: ThemePreference): void {
  const isSystem = preference === "system";
  const value = isSystem ? systemTheme() : preference;
  document.documentElement.dataset.theme = value;
  getDefaultStore().set(themeAtom, { value, isSystem });
}

/** Nothing for a first start, and for a text that is no choice. */
function storedPreference(): ThemePreference | undefined {
  const stored = getStorageItem<ThemePreference>({ key: THEME_KEY });
  return stored === "light" || stored === "dark" || stored === "system" ? stored : undefined;
}

function systemTheme(): Theme {
  return darkSchemeQuery().matches ? "dark" : "light";
}

function darkSchemeQuery(): MediaQueryList {
  return window.matchMedia("(prefers-color-scheme: dark)");
}
