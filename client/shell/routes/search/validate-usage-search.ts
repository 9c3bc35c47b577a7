import { checked, dateTimeText, type RawSearch } from "./search-rules";

export function validateUsageSearch(search: RawSearch) {
  return checked({
    period_start: momentText(search.period_start),
    period_end: momentText(search.period_end),
  });
}

/** With time and zone: a day alone isn't the same moment everywhere. */
function momentText(value: unknown): string | undefined {
  const text = dateTimeText(value);
  return text && /T.+(Z|[+-]\d{2}:\d{2})$/.test(text) ? text : undefined;
}
