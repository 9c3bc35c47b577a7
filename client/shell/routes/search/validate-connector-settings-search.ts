/*
 * Shares categoryIds with the connectors page, so both read categories alike. Parameters such as
 * connect aren't taken over here.
 */
import { filledText } from "@/shared/plain-values";
import { checked, type RawSearch } from "./search-rules";
import { categoryIds } from "./validate-connectors-search";

export function validateConnectorSettingsSearch(search: RawSearch) {
  return checked({
    query: filledText(search.query),
    filter: filledText(search.filter),
    categories: categoryIds(search.categories),
  });
}
