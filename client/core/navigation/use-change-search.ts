import { useNavigate } from "@tanstack/react-router";

interface ChangeOptions {
  /** False for a change that the way back leads through. Others happen in place: it leads out of the page. */
  readonly replace?: boolean;
}

/**
 * Writes to the search of the page's address, which stays as it is otherwise. `Search` is what the page reads there.
 * A function gives the whole search anew.
 */
export function useChangeSearch<Search extends object>() {
  const navigate = useNavigate();
  return (change: Search | ((current: Search) => Search), { replace = true }: ChangeOptions = {}): void =>
    void navigate({
      to: ".",
      // Two controls may change the address before it is drawn again.
      search: (current: object) =>
        typeof change === "function" ? change(current as Search) : { ...current, ...change },
      hash: true,
      replace,
    });
}
