import { defaultFilter } from "cmdk";
import { STRICT_SETTINGS_MATCH } from "@/client/shell/settings-nav/settings-command-items";

/** Words that an entry carries to say how the typed text finds it. */
export const FORCE_MOUNT_VALUE = "__FORCE_MOUNT_VALUE__";
export const STRICT_NESTED_COMMAND_MATCH = "__STRICT_NESTED_COMMAND_MATCH__";

type Filter = (value: string, search: string, keywords?: string[]) => number;

/** Scores an entry of the palette; 0 hides it. On a page of its own an entry needn't be named in full. */
export function paletteFilter(isNested: boolean): Filter {
  return (value, search, keywords = []) => {
    if (keywords.includes(FORCE_MOUNT_VALUE)) return 1;
    if (keywords.includes(STRICT_SETTINGS_MATCH)) return Number(matchesWords([value, ...keywords], search));
    if (keywords.includes(STRICT_NESTED_COMMAND_MATCH) && !isNested) {
      return Number(matchesWords(keywords, search));
    }
    return defaultFilter(value, search, keywords);
  };
}

/** Whether every typed word begins one of the words that an entry is known by. */
export function matchesWords(known: readonly string[], typed: string): boolean {
  const words = wordsOf(known.join(" "));
  return wordsOf(typed).every((start) => words.some((word) => word.startsWith(start)));
}

function wordsOf(text: string): string[] {
  return text.toLowerCase().split(/\s+/).filter(Boolean);
}
