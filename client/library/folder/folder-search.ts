import type { CanvasListSortField, CanvasType, SortDirection } from "@/api/types";
import type { SortOption } from "@/client/kit/table/sort-options";

/** The address of a folder's page: which of its lists is shown, and what narrows and sorts it. */
export interface FolderPageSearch {
  readonly tab?: "meetings" | undefined;
  readonly view?: (typeof folderCreatorViewOptions)[number]["value"] | undefined;
  readonly query?: string | undefined;
  readonly sort_by?: (typeof folderSortFields)[number] | undefined;
  readonly sort_direction?: SortDirection | undefined;
  readonly created_at_from?: string | undefined;
  readonly created_at_to?: string | undefined;
}

export const folderCreatorViewOptions = [
  { id: "anyone", label: "Anyone", chipLabel: "Created by anyone", value: "all" },
  { id: "mine", label: "Me", chipLabel: "Created by me", value: "created" },
] as const;

export const folderSortFields = [
  "updated_at",
  "created_at",
  "title",
] as const satisfies readonly CanvasListSortField[];

/** What the canvases of a folder can be sorted by. The best match is asked for only while somebody searches. */
export const canvasListSortOptions = [
  { id: "relevance", label: "Best match", sort_by: "relevance", sort_direction: "desc" },
  { id: "updated", label: "Last edited", sort_by: "updated_at", sort_direction: "desc" },
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "oldest", label: "Oldest first", sort_by: "created_at", sort_direction: "asc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];

export type FolderSortOption = (typeof canvasListSortOptions)[number];

/** The first is the list's own order, for which nothing stands in the address. */
export function folderSortOptions({ query }: FolderPageSearch): readonly FolderSortOption[] {
  return query ? canvasListSortOptions : canvasListSortOptions.slice(1);
}

/** The best match is what a search brings by itself. */
export function sortSearch(option: FolderSortOption): Pick<FolderPageSearch, "sort_by" | "sort_direction"> {
  return option.sort_by === "relevance"
    ? { sort_by: undefined, sort_direction: undefined }
    : { sort_by: option.sort_by, sort_direction: option.sort_direction };
}

const PAGE_SIZE = 50;

/** Meetings have a tab of their own; skills and the wiki have pages. */
const CANVAS_TYPES: CanvasType[] = [
  "default",
  "chat",
  "synthesis",
  "agent",
  "workflow_run",
  "korvel_coding_agent_run",
];

/** What the service is asked for to fill the tab of canvases. */
export function folderCanvasesRequest(folderId: string, search: FolderPageSearch) {
  const { query, view = "all", sort_by, sort_direction, created_at_from, created_at_to } = search;
  return {
    size: PAGE_SIZE,
    folder_id: folderId,
    canvas_type: CANVAS_TYPES,
    query,
    view,
    sort_by,
    sort_direction: sort_by && sort_direction,
    created_at_from,
    created_at_to,
  } as const;
}

export function folderMeetingsRequest(folderId: string, search: FolderPageSearch) {
  const { query, created_at_from, created_at_to } = search;
  return {
    size: PAGE_SIZE,
    folder_id: folderId,
    canvas_type: ["meeting"] satisfies CanvasType[],
    view: "all",
    sort_by: "created_at",
    sort_direction: "desc",
    query,
    created_at_from,
    created_at_to,
  } as const;
}
