/*
 * Pins down what becomes of an address of the canvas list: the query that a view stores, the
 * comparison of two such queries, and the request to the service. The functions are called
 * directly, without rendering or network.
 */
import { expect, it, test } from "vitest";
import { savedViewToSearch } from "@/client/library/views/saved-view-search";
import {
  buildCanvasListRequest,
  type CanvasListSearch,
  isSameCanvasListQuery,
  normalizeCanvasListQuery,
} from "./canvas-list-search";

// Default sorting is left out, and what counts as default depends on the text: relevance is
// dropped beside "plan", but relevance with "asc" and no text is kept. A sort field without a
// direction gets one, so `created_at` is stored with "desc".
it.each<[CanvasListSearch, CanvasListSearch]>([
  [{ query: " plan ", sort_by: "relevance", view: "all" }, { query: "plan" }],
  [
    { query: "plan", sort_by: "relevance", sort_direction: "desc" },
    { query: "plan", sort_by: "relevance", sort_direction: "desc" },
  ],
  [{ query: "  ", sort_by: "updated_at", sort_direction: "desc" }, {}],
  [
    { sort_by: "relevance", sort_direction: "asc" },
    { sort_by: "relevance", sort_direction: "asc" },
  ],
  [{ sort_by: "created_at" }, { sort_by: "created_at", sort_direction: "desc" }],
  [{ folder_id: "all", shared_with: [], sort_direction: "asc", saved_view_id: "v", search: true }, {}],
])("of %o a view stores %o", (search, stored) => {
  const query = normalizeCanvasListQuery(search);
  expect(query).toEqual(stored);
  // A view that was just opened has no changes to save.
  const opened = savedViewToSearch({ id: "v", name: "Plans", query });
  expect(isSameCanvasListQuery(normalizeCanvasListQuery(opened), query)).toBe(true);
});

// Both the keys and the values inside them are swapped here. Normalizing lays the fields out in a
// fixed order, and the comparison sorts the values of each list.
test("the same choices in another order are the same list", () => {
  const one: CanvasListSearch = { canvas_type: ["meeting", "default"], shared_with: ["ana", "public"] };
  const other: CanvasListSearch = { shared_with: ["public", "ana"], canvas_type: ["default", "meeting"] };
  expect(isSameCanvasListQuery(one, other)).toBe(true);
  expect(isSameCanvasListQuery(one, { canvas_type: ["meeting"] })).toBe(false);
});

// "created" with a known user turns into that user's `creator_id` with the view "all"; without a
// user it stays "created". An explicit creator wins over the current user, and a direction without
// a sort field is dropped.
it.each<[CanvasListSearch, string | undefined, object]>([
  [{}, "ana", { view: "all", folder_id: "all" }],
  [{ view: "created" }, "ana", { view: "all", creator_id: "ana" }],
  [{ view: "created" }, undefined, { view: "created", creator_id: undefined }],
  [{ view: "created", creator_id: "ben" }, "ana", { view: "all", creator_id: "ben" }],
  [{ sort_direction: "asc", query: " " }, "ana", { sort_direction: undefined, query: undefined }],
  [{ canvas_type: ["workflow_run"] }, "ana", { canvas_type: ["workflow_run", "korvel_coding_agent_run"] }],
])("for %o and %s the service is asked for %o", (search, userId, request) => {
  // Only the fields that a row names are compared, so the page size needn't be repeated.
  expect(buildCanvasListRequest(search, userId)).toMatchObject(request);
});
