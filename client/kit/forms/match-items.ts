import type { MultiSelectItem } from "./multi-select";

/** An item with the words it is found by. */
export interface SearchableItem {
  readonly item: MultiSelectItem;
  readonly words: string;
}

/** Done once for a list, so that a keystroke in front of thousands of items only compares. */
export function searchableItems(items: readonly MultiSelectItem[]): SearchableItem[] {
  return items.map((item) => ({
    item,
    words: ` ${plainWords(`${item.label} ${item.description ?? ""} ${item.value}`)}`,
  }));
}

/**
 * The items that contain every word of the search: first those that begin with it, then those in which each word
 * begins a word, then the rest.
 */
export function matchItems(items: readonly SearchableItem[], search: string): MultiSelectItem[] {
  const phrase = plainWords(search);
  const words = phrase.split(" ");
  const beginning: MultiSelectItem[] = [];
  const wordwise: MultiSelectItem[] = [];
  const anywhere: MultiSelectItem[] = [];
  for (const { item, words: text } of items) {
    if (text.startsWith(phrase, 1)) beginning.push(item);
    else if (words.every((word) => text.includes(` ${word}`))) wordwise.push(item);
    else if (words.every((word) => text.includes(word))) anywhere.push(item);
  }
  return [...beginning, ...wordwise, ...anywhere];
}

/** Without case, accents and punctuation. */
function plainWords(text: string): string {
  return text
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim()
    .toLowerCase();
}
