/*
 * Reads both ends of the period separately, without comparing them.
 */
import { checked, momentText, type RawSearch } from "./search-rules";

export function validateUsageSearch(search: RawSearch) {
  return checked({
    period_start: momentText(search.period_start),
    period_end: momentText(search.period_end),
  });
}
