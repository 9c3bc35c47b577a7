import { type ChangeEvent, useEffect, useEffectEvent, useState } from "react";

interface SearchTextOptions {
  /** What the list is searched for now. */
  readonly searched: string;
  readonly onSearch: (text: string) => void;
  /** How long typing must rest before the list hears of it; at 0 it hears of every letter at once. */
  readonly delayMs: number;
}

/**
 * The text of a search field. While somebody types it is theirs, else it is what the list is searched for, which the
 * way back or a link can change.
 */
export function useSearchText({ searched, onSearch, delayMs }: SearchTextOptions) {
  const [text, setText] = useState(searched);
  const [isFocused, setIsFocused] = useState(false);
  /** Typed, but not searched for yet. */
  const [waiting, setWaiting] = useState<string>();

  const searchWaiting = useEffectEvent(() => {
    if (waiting === undefined) return;
    setWaiting(undefined);
    onSearch(waiting);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each further letter starts the wait anew.
  useEffect(() => {
    const timer = setTimeout(searchWaiting, delayMs);
    return () => clearTimeout(timer);
  }, [waiting, delayMs]);

  return {
    shownText: isFocused || waiting !== undefined ? text : searched,
    isFocused,
    clear() {
      setText("");
      setWaiting(undefined);
      onSearch("");
    },
    fieldProps: {
      onFocus() {
        setText(searched);
        setIsFocused(true);
      },
      onBlur: () => setIsFocused(false),
      onChange({ currentTarget }: ChangeEvent<HTMLInputElement>) {
        setText(currentTarget.value);
        if (delayMs > 0) setWaiting(currentTarget.value);
        else onSearch(currentTarget.value);
      },
    },
  };
}
