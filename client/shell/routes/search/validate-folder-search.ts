/*
 * Reads the folder page's tab, filters and sorting from an address.
 */
import {
  type FolderPageSearch,
  folderCreatorViewOptions,
  folderSortFields,
} from "@/client/library/folder/folder-search";
import { filledText } from "@/shared/plain-values";
import { checked, knownValue, momentText, type RawSearch, SORT_DIRECTIONS } from "./search-rules";

/**
 * Taken from the options themselves, so a new option is accepted without a change here.
 */
const VIEWS = folderCreatorViewOptions.map(({ value }) => value);

export function validateFolderSearch(search: RawSearch): FolderPageSearch {
  // The canvases tab is the default and is written as undefined. Any other given value, even an
  // unknown one like "notes", leads to "meetings".
  return checked<FolderPageSearch>({
    tab: search.tab === undefined || search.tab === "canvases" ? undefined : "meetings",
    view: knownValue(search.view, VIEWS),
    query: filledText(search.query),
    sort_by: knownValue(search.sort_by, folderSortFields),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
    created_at_from: momentText(search.created_at_from),
    created_at_to: momentText(search.created_at_to),
  });
}
