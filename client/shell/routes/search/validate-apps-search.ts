/*
 * Reduces a raw address to the apps list's two parameters. Ownership survives just as "shared";
 * other values become undefined.
 */
import type { AppsSearch } from "@/client/apps/list/apps-search";
import { filledText } from "@/shared/plain-values";
import { checked, knownValue, type RawSearch } from "./search-rules";

export function validateAppsSearch(search: RawSearch): AppsSearch {
  return checked<AppsSearch>({
    ownership: knownValue(search.ownership, ["shared"]),
    query: filledText(search.query),
  });
}
