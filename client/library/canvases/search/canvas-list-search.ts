import type { CanvasListQuery, CanvasType } from "@/api/types";
import type { ApiParameters } from "@/client/core/api/operations";
import type { canvasListSearchValues } from "./canvas-list-search-values";

/** The address of the list of canvases: all that decides what it shows. */
export interface CanvasListSearch extends CanvasListQuery {
  view?: (typeof canvasListSearchValues.view)[number];
  /** Asks the page to put the keyboard into its search field, once. */
  search?: true;
  saved_view_id?: string;
}

const PAGE_SIZE = 50;

/** One choice of the type filter may stand for several types of the service. */
const FURTHER_TYPES: Partial<Record<CanvasType, CanvasType>> = { workflow_run: "korvel_coding_agent_run" };

/** Whose canvases are asked for, if it's one person's. */
export function resolveCanvasListCreator(
  { creator_id, view }: Pick<CanvasListSearch, "creator_id" | "view">,
  currentUserId: string | undefined,
): string | undefined {
  return creator_id || (view === "created" ? currentUserId : undefined);
}

/** What the service is asked for to show a list. */
export function buildCanvasListRequest(search: CanvasListSearch, currentUserId: string | undefined) {
  const creatorId = resolveCanvasListCreator(search, currentUserId);
  const { view = "all", folder_id, query, sort_by, sort_direction, created_at_from, created_at_to } = search;
  return {
    size: PAGE_SIZE,
    view: creatorId ? "all" : view,
    folder_id: folder_id || "all",
    query: query?.trim() || undefined,
    sort_by,
    sort_direction: sort_by && sort_direction,
    created_at_from,
    created_at_to,
    shared_with: filled(search.shared_with),
    creator_id: creatorId,
    external_origin_type: filled(search.external_origin_type),
    canvas_type: filled(search.canvas_type?.flatMap((type) => [type, FURTHER_TYPES[type] ?? []].flat())),
  } satisfies NonNullable<ApiParameters<"get", "/canvas/">["params"]>["query"];
}

/** The list's state as views store it: only what differs from a list that nobody has narrowed or sorted. */
export function normalizeCanvasListQuery(search: CanvasListSearch): CanvasListQuery {
  const query = search.query?.trim();
  const isSorted = search.sort_by && !isDefaultSort(search, Boolean(query));
  const stored: CanvasListQuery = {
    query,
    created_at_from: search.created_at_from,
    created_at_to: search.created_at_to,
    folder_id: search.folder_id === "all" ? undefined : search.folder_id,
    shared_with: filled(search.shared_with),
    external_origin_type: filled(search.external_origin_type),
    canvas_type: filled(search.canvas_type),
    creator_id: search.creator_id,
    sort_by: isSorted ? search.sort_by : undefined,
    sort_direction: isSorted
      ? (search.sort_direction ?? (search.sort_by === "relevance" ? "asc" : "desc"))
      : undefined,
  };
  return Object.fromEntries(Object.entries(stored).filter(([, value]) => value));
}

/** The best match stands first while somebody searches, else what was edited last. */
function isDefaultSort({ sort_by, sort_direction }: CanvasListQuery, isSearching: boolean): boolean {
  if (isSearching) return sort_by === "relevance" && sort_direction !== "desc";
  return (sort_by === "updated_at" || sort_by === "relevance") && sort_direction !== "asc";
}

/** Whether two stored queries ask for the same list, in whatever order their choices were made. */
export function isSameCanvasListQuery(one: CanvasListQuery, other: CanvasListQuery): boolean {
  return comparable(one) === comparable(other);
}

function comparable(query: CanvasListQuery): string {
  const fields = Object.entries(normalizeCanvasListQuery(query));
  return JSON.stringify(
    fields.map(([name, value]) => [name, Array.isArray(value) ? [...new Set<string>(value)].sort() : value]),
  );
}

function filled<Value>(list: readonly Value[] | undefined): Value[] | undefined {
  return list && list.length > 0 ? [...list] : undefined;
}
