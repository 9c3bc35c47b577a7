/*
 * Turns a raw address into the search of the agents list, testing each parameter on its own so
 * that a bad one doesn't cost the others.
 */
import type { AgentsSearch } from "@/client/automations/shared/agents-search";
import { canvasListSearchValues } from "@/client/library/canvases/search/canvas-list-search-values";
import { filledText } from "@/shared/plain-values";
import {
  checked,
  isOn,
  knownMembers,
  knownValue,
  type RawSearch,
  SORT_DIRECTIONS,
  textList,
} from "./search-rules";

/**
 * A status of ["draft", "lost"] becomes ["draft"], but "draft" outside a list is dropped. In
 * shared_with one member that isn't text drops the whole list.
 */
export function validateAgentsSearch(search: RawSearch): AgentsSearch {
  return checked<AgentsSearch>({
    create: isOn(search.create),
    view: knownValue(search.view, ["all"]),
    status: knownMembers(search.status, ["active", "draft"]),
    sort_by: knownValue(search.sort_by, canvasListSearchValues.sort_by),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
    query: filledText(search.query),
    creator_id: filledText(search.creator_id),
    shared_with: textList(search.shared_with),
  });
}
