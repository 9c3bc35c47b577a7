import type { AppsSearch } from "@/client/apps/list/apps-search";
import { checked, filledText, knownValue, type RawSearch } from "./search-rules";

export function validateAppsSearch(search: RawSearch): AppsSearch {
  return checked<AppsSearch>({
    ownership: knownValue(search.ownership, ["shared"]),
    query: filledText(search.query),
  });
}
