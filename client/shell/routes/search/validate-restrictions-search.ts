/*
 * Builds the restrictions page's search values from the groupId parameter alone.
 */
import { filledText } from "@/shared/plain-values";
import { checked, type RawSearch } from "./search-rules";

export function validateRestrictionsSearch(search: RawSearch) {
  return checked({ groupId: filledText(search.groupId) });
}
