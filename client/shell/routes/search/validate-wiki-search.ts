/*
 * Turns the raw address parameters into the search values of the wiki's landing page.
 */
import { type WikiSearch, wikiSortFields } from "@/client/library/wiki/landing/wiki-search";
import { filledText } from "@/shared/plain-values";
import { checked, knownValue, type RawSearch, SORT_DIRECTIONS } from "./search-rules";

export function validateWikiSearch(search: RawSearch): WikiSearch {
  // The type argument makes the compiler hold these keys to WikiSearch.
  return checked<WikiSearch>({
    view: knownValue(search.view, ["pages"]),
    section: filledText(search.section),
    sort_by: knownValue(search.sort_by, wikiSortFields),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
  });
}
