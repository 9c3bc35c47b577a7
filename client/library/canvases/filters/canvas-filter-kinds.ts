import type { IconName } from "@/client/kit/icons/registry";
import type { CanvasListSearch } from "@/client/library/canvases/search/canvas-list-search";

/** What the list of canvases can be narrowed by, in the order of its chips. */
export const canvasFilterKinds = [
  { key: "date", label: "Date", icon: "IconCalendar2" },
  { key: "type", label: "Type", icon: "IconFiles" },
  { key: "shared_with", label: "Shared with", icon: "IconPeopleGroup2" },
  { key: "creator", label: "Creator", icon: "IconPeopleCircle" },
  { key: "source", label: "Source", icon: "IconGlobus" },
  { key: "folder", label: "Folder", icon: "IconFolder2" },
] as const satisfies readonly { key: string; label: string; icon: IconName }[];

export type CanvasFilterKind = (typeof canvasFilterKinds)[number]["key"];

/** @param creatorId Whose canvases are listed, if it's one person's. */
export function activeCanvasFilters(
  search: CanvasListSearch,
  creatorId: string | undefined,
): ReadonlySet<CanvasFilterKind> {
  const isActive: Record<CanvasFilterKind, boolean> = {
    date: Boolean(search.created_at_from || search.created_at_to),
    type: Boolean(search.canvas_type?.length),
    shared_with: Boolean(search.shared_with?.length),
    creator: Boolean(creatorId),
    source: Boolean(search.external_origin_type?.length),
    folder: Boolean(search.folder_id && search.folder_id !== "all"),
  };
  return new Set(canvasFilterKinds.map(({ key }) => key).filter((key) => isActive[key]));
}

/** The same list without anything that narrows it. Its order and the view that it came from stay. */
export function withoutFilters({
  sort_by,
  sort_direction,
  saved_view_id,
}: CanvasListSearch): CanvasListSearch {
  return { view: "all", sort_by, sort_direction, saved_view_id };
}
