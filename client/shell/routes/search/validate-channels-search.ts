/*
 * Keeps one parameter for the channels page, filtered through filledText.
 */
import { filledText } from "@/shared/plain-values";
import { checked, type RawSearch } from "./search-rules";

export function validateChannelsSearch(search: RawSearch) {
  return checked({ channel: filledText(search.channel) });
}
