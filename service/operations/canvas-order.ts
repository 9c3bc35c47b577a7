import type { CanvasListSortField, SortDirection } from "@/api/types";
import type { CanvasRecord } from "../records/canvases";

interface Sort {
  readonly sort_by?: CanvasListSortField;
  readonly sort_direction?: SortDirection;
}

const TITLES = new Intl.Collator("en", { numeric: true, sensitivity: "base" });

/**
 * How a list of canvases is sorted: unless asked otherwise the one last edited comes first, or the one last viewed.
 * @param views When each canvas was opened, in a list of what somebody has opened.
 */
export function canvasOrder(
  { sort_by, sort_direction = "desc" }: Sort,
  views: ReadonlyMap<string, string> | undefined,
): (a: CanvasRecord, b: CanvasRecord) => number {
  const sign = sort_direction === "asc" ? 1 : -1;
  switch (sort_by) {
    case "title":
      return (a, b) => sign * TITLES.compare(a.title ?? "", b.title ?? "") || byId(a, b);
    case "created_at":
      return (a, b) => sign * compare(a.created_at, b.created_at) || byId(a, b);
    case "updated_at":
      return (a, b) => sign * compare(a.updated_at, b.updated_at) || byId(a, b);
    default: {
      const dateOf = (canvas: CanvasRecord) => views?.get(canvas.id) ?? canvas.updated_at;
      return (a, b) => compare(dateOf(b), dateOf(a)) || byId(a, b);
    }
  }
}

/** Equal ones keep their places from page to page. */
function byId(a: CanvasRecord, b: CanvasRecord): number {
  return compare(a.id, b.id);
}

function compare(a: string, b: string): number {
  return a < b ? -1 : Number(a > b);
}
