import { defaultFilter } from "cmdk";
import { STRICT_SETTINGS_MATCH } from "@/client/shell/settings-nav/settings-command-items";

/** Words that an entry carries to say that only its other words find it, not letters scattered over them. */
export const STRICT_NESTED_COMMAND_MATCH = "__STRICT_NESTED_COMMAND_MATCH__";

/** What the typed text is compared with. */
export interface Searchable {
  readonly value: string;
  readonly keywords?: readonly string[] | undefined;
}

/** The entries that the typed text finds, the closest first. On a page of its own an entry needn't be named in full. */
export function findEntries<Entry extends Searchable>(
  entries: readonly Entry[],
  search: string,
  isNested: boolean,
): readonly Entry[] {
  if (search.trim() === "") return entries;
  const scored = entries.map((entry) => ({ entry, score: scoreOf(entry, search, isNested) }));
  return scored
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .map(({ entry }) => entry);
}

function scoreOf({ value, keywords = [] }: Searchable, search: string, isNested: boolean): number {
  if (keywords.includes(STRICT_SETTINGS_MATCH)) return Number(matchesWords([value, ...keywords], search));
  if (keywords.includes(STRICT_NESTED_COMMAND_MATCH) && !isNested) {
    return Number(matchesWords(keywords, search));
  }
  return defaultFilter(value, search, [...keywords]);
}

/** Whether every typed word begins one of the words that an entry is known by. */
export function matchesWords(known: readonly string[], typed: string): boolean {
  const words = wordsOf(known.join(" "));
  return wordsOf(typed).every((start) => words.some((word) => word.startsWith(start)));
}

function wordsOf(text: string): string[] {
  return text.toLowerCase().split(/\s+/).filter(Boolean);
}
