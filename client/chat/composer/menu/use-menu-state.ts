import { useRef, useState } from "react";
import { type ComposerTriggerMatch, isSameMatch } from "./detect-composer-trigger";
import type { EarlyEnter } from "./early-enter";

interface MenuState {
  /** The text that opened the menu; null while it is closed. */
  readonly match: ComposerTriggerMatch | null;
  /** The key of the highlighted entry: entries move while searches answer. */
  readonly highlighted: string | null;
  /** The text whose menu Escape closed. It stays closed until something else is typed. */
  readonly dismissed: ComposerTriggerMatch | null;
  /** Waits for the first person or skill that is found. */
  readonly earlyEnter: EarlyEnter | null;
}

const CLOSED: MenuState = { match: null, highlighted: null, dismissed: null, earlyEnter: null };

/** Owns whether a composer's menu is open, for which text, and which of its entries is highlighted. */
export function useMenuState() {
  const [drawn, setDrawn] = useState(CLOSED);
  const latest = useRef(CLOSED);
  const set = (state: MenuState) => {
    latest.current = state;
    setDrawn(state);
  };
  return {
    /** The state that the menu is drawn with. */
    drawn,
    /** The state at this moment: a key may come before the one before it is drawn. */
    now: (): MenuState => latest.current,
    change: (changes: Partial<MenuState>) => set({ ...latest.current, ...changes }),
    /** Begins anew, with nothing highlighted and nothing awaited. */
    reset: (state: Partial<MenuState> = {}) => set({ ...CLOSED, ...state }),
    /** Changes nothing where nothing is new: even a state that stays has the menu drawn again, with every key. */
    follow: (next: ComposerTriggerMatch | null) => {
      const { match, dismissed } = latest.current;
      if (next && isSameMatch(next, dismissed)) return;
      if (isSameMatch(next, match) && !dismissed) return;
      set({ ...CLOSED, match: next });
    },
  };
}
