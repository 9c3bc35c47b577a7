/*
 * Checks the meetings page's search, with the accepted views derived from the owner options.
 */
import { type MeetingsSearch, meetingsOwnerOptions } from "@/client/meetings/page/meetings-search";
import { filledText } from "@/shared/plain-values";
import { checked, dateTimeText, knownValue, type RawSearch } from "./search-rules";

const OWNERS = meetingsOwnerOptions.map(({ value }) => value);

/**
 * A created_at of "2026-12-07" passes, since dateTimeText takes a day without time or zone.
 */
export function validateMeetingsSearch(search: RawSearch): MeetingsSearch {
  return checked<MeetingsSearch>({
    query: filledText(search.query),
    view: knownValue(search.view, OWNERS),
    created_at: dateTimeText(search.created_at),
    configureEventId: filledText(search.configureEventId),
  });
}
