/*
 * Checks the connectors page's search and exports the category rule that the connector settings
 * use too.
 */
import { filledText } from "@/shared/plain-values";
import { checked, type RawSearch } from "./search-rules";

export function validateConnectorsSearch(search: RawSearch) {
  return checked({
    query: filledText(search.query),
    filter: filledText(search.filter),
    connect: filledText(search.connect),
    connectionId: filledText(search.connectionId),
    account: filledText(search.account),
    categories: categoryIds(search.categories),
  });
}

/** No category chosen is no filter, so an empty list counts as absent. */
export function categoryIds(value: unknown): string[] | undefined {
  // A lone "chat" is read like ["chat"]. Lists nested deeper stay lists after flat and are
  // filtered out.
  const texts = [value].flat().filter((member): member is string => typeof member === "string");
  // The set keeps first-seen order: "chat", "chat", "code" becomes "chat", "code".
  return texts.length > 0 ? [...new Set(texts)] : undefined;
}
