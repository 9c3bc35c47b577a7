import { useAtomValue } from "jotai";
import { perSession } from "@/client/core/session/per-session";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";

const SEARCH_DELAY_MS = 250;

/** What is typed in the palette. It is no state of the dialog, so that a key draws only what depends on the text. */
export const paletteSearchAtom = perSession("");

export function usePaletteSearch(): string {
  return useAtomValue(paletteSearchAtom);
}

/** What the service is asked for: the text once somebody pauses, and nothing as soon as there is none. */
export function useSettledSearch(): string {
  const text = usePaletteSearch().trim();
  const settled = useDebouncedValue(text, SEARCH_DELAY_MS);
  return text === "" ? "" : settled;
}
