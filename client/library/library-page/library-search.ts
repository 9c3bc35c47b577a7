import type { CanvasType, SortDirection } from "@/api/types";

/** By what the columns of the library sort it. */
export const librarySortFields = ["title", "updated_at"] as const;

export interface LibrarySearch {
  readonly sort_by?: (typeof librarySortFields)[number] | undefined;
  readonly sort_direction?: SortDirection | undefined;
}

const PAGE_SIZE = 50;

/** Runs stand with their automations. */
const TYPES: CanvasType[] = ["default", "chat", "meeting", "synthesis", "agent", "skill", "wiki"];

/** What the service is asked for to fill the library. */
export function libraryRequest({ sort_by, sort_direction }: LibrarySearch) {
  return {
    size: PAGE_SIZE,
    view: "all",
    folder_id: "all",
    canvas_type: TYPES,
    sort_by,
    sort_direction: sort_by && sort_direction,
  } as const;
}
