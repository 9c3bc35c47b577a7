/*
 * Keeps the library's sorting. Field and direction are tested separately, so one can survive
 * without the other.
 */
import { librarySortFields } from "@/client/library/library-page/library-search";
import { checked, knownValue, type RawSearch, SORT_DIRECTIONS } from "./search-rules";

export function validateLibrarySearch(search: RawSearch) {
  return checked({
    sort_by: knownValue(search.sort_by, librarySortFields),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
  });
}
