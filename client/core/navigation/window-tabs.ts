import { atom, getDefaultStore, useAtomValue } from "jotai";

/** What a window with tabs lets its pages do with them. */
export interface WindowTabs {
  /** Adds a tab behind the one in view, with a title for as long as its page isn't loaded. */
  readonly openInBackground: (path: string, title?: string) => void;
  /** Opens a window in which nothing but this page stands. */
  readonly openInNewWindow: (path: string, title?: string) => Promise<void>;
}

const windowTabsAtom = atom<WindowTabs | null>(null);

/** Nothing in a browser, which has tabs of its own. */
export function useWindowTabs(): WindowTabs | null {
  return useAtomValue(windowTabsAtom);
}

export function provideWindowTabs(tabs: WindowTabs): void {
  getDefaultStore().set(windowTabsAtom, tabs);
}
