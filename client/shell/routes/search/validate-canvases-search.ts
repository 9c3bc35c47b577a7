/*
 * Checks the filters of the canvas list one by one. Fixed choices are compared with
 * canvasListSearchValues, so a value added there is accepted here as well.
 */
import type { CanvasListSearch } from "@/client/library/canvases/search/canvas-list-search";
import { canvasListSearchValues } from "@/client/library/canvases/search/canvas-list-search-values";
import {
  checked,
  isOn,
  knownMembers,
  knownValue,
  momentText,
  type RawSearch,
  SORT_DIRECTIONS,
  textList,
} from "./search-rules";

/**
 * The dates need seconds and a zone: "2026-12-01T10:00Z" is dropped, "2026-12-07T22:59:59.999Z"
 * stays. A canvas_type of ["meeting", "lost", "meeting"] shrinks to ["meeting"].
 */
export function validateCanvasesSearch(search: RawSearch): CanvasListSearch {
  return checked<CanvasListSearch>({
    view: knownValue(search.view, canvasListSearchValues.view),
    query: text(search.query),
    sort_by: knownValue(search.sort_by, canvasListSearchValues.sort_by),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
    created_at_from: momentText(search.created_at_from),
    created_at_to: momentText(search.created_at_to),
    folder_id: text(search.folder_id),
    shared_with: textList(search.shared_with),
    creator_id: text(search.creator_id),
    external_origin_type: knownMembers(
      search.external_origin_type,
      canvasListSearchValues.external_origin_type,
    ),
    canvas_type: knownMembers(search.canvas_type, canvasListSearchValues.canvas_type),
    search: isOn(search.search),
    saved_view_id: text(search.saved_view_id),
  });
}

/**
 * Tests the type alone, so any string passes unchanged, even an empty one. Ids aren't looked up.
 */
function text(value: unknown): string | undefined {
  return typeof value === "string" ? value : undefined;
}
