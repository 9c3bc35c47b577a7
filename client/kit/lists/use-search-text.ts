import { useRouter } from "@tanstack/react-router";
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
  const router = useRouter({ warn: false });
  const [text, setText] = useState(searched);
  const [isFocused, setIsFocused] = useState(false);
  /** Typed on a page, but not searched for yet. */
  const [waiting, setWaiting] = useState<{ readonly text: string; readonly path: string | undefined }>();

  const searchWaiting = useEffectEvent(() => {
    if (!waiting) return;
    setWaiting(undefined);
    // Lists keep their search in the address: it would call people back who are on the way to another page.
    if (waiting.path === router?.latestLocation.pathname) onSearch(waiting.text);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each further letter starts the wait anew.
  useEffect(() => {
    const timer = setTimeout(searchWaiting, delayMs);
    return () => clearTimeout(timer);
  }, [waiting, delayMs]);

  return {
    shownText: isFocused || waiting ? text : searched,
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
        if (delayMs > 0) setWaiting({ text: currentTarget.value, path: router?.latestLocation.pathname });
        else onSearch(currentTarget.value);
      },
    },
  };
}
