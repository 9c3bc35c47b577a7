import type { CanvasListSortField, SortDirection } from "@/api/types";
import type { CanvasRecord } from "../records/canvases";
import { plainText, searchWords, wordMatcher } from "../records/search";

interface Sort {
  readonly query?: string;
  readonly sort_by?: CanvasListSortField;
  readonly sort_direction?: SortDirection;
}

/** What other records tell of a canvas. */
interface CountedFigures {
  readonly pullRequestProgress?: (canvas: CanvasRecord) => number;
  readonly installCount?: (canvas: CanvasRecord) => number;
}

const TITLES = new Intl.Collator("en", { numeric: true, sensitivity: "base" });

/**
 * How a list of canvases is sorted: unless asked otherwise the best match comes first while somebody searches, else the
 * canvas last edited or last viewed.
 * @param views When each canvas was opened, in a list of what somebody has opened.
 */
export function canvasOrder(
  { query, sort_by, sort_direction = "desc" }: Sort,
  views: ReadonlyMap<string, string> | undefined,
  { pullRequestProgress = none, installCount = none }: CountedFigures = {},
): (a: CanvasRecord, b: CanvasRecord) => number {
  const sign = sort_direction === "asc" ? 1 : -1;
  switch (sort_by) {
    case "title":
      return (a, b) => sign * TITLES.compare(a.title ?? "", b.title ?? "") || byId(a, b);
    case "created_at":
      return (a, b) => sign * compare(a.created_at, b.created_at) || byId(a, b);
    case "updated_at":
      return (a, b) => sign * compare(a.updated_at, b.updated_at) || byId(a, b);
    case "install_count": {
      const countOf = remembered(installCount);
      return (a, b) => sign * (countOf(a) - countOf(b)) || compare(b.updated_at, a.updated_at) || byId(a, b);
    }
    case "pr_state": {
      const progress = remembered(pullRequestProgress);
      return (a, b) =>
        sign * (progress(a) - progress(b)) || compare(b.created_at, a.created_at) || byId(a, b);
    }
    default: {
      // Nobody wants the worst match first: whatever the direction, the best one leads.
      const distanceOf = distanceFrom(query);
      const dateOf = (canvas: CanvasRecord) => views?.get(canvas.id) ?? canvas.updated_at;
      return (a, b) => distanceOf(a) - distanceOf(b) || compare(dateOf(b), dateOf(a)) || byId(a, b);
    }
  }
}

function none(): number {
  return 0;
}

/**
 * How far a title is from being the searched text itself: 0 is the same, then it begins so, then it holds it or its
 * words. At last come those that have the words in their text.
 */
function distanceFrom(query: string | undefined): (canvas: CanvasRecord) => number {
  const searched = plainText(query?.trim() ?? "");
  if (!searched) return () => 0;
  const hasWords = wordMatcher(searchWords(query));
  return remembered(({ title }) => {
    const text = plainText(title ?? "");
    const place = text.indexOf(searched);
    if (place >= 0) return text === searched ? 0 : place === 0 ? 1 : 2;
    return hasWords(text) ? 3 : 4;
  });
}

/** Sorting asks for each canvas again and again. */
function remembered(calculate: (canvas: CanvasRecord) => number): (canvas: CanvasRecord) => number {
  const values = new Map<CanvasRecord, number>();
  return (canvas) => {
    const value = values.get(canvas) ?? calculate(canvas);
    values.set(canvas, value);
    return value;
  };
}

/** Equal ones keep their places from page to page. */
function byId(a: CanvasRecord, b: CanvasRecord): number {
  return compare(a.id, b.id);
}

function compare(a: string, b: string): number {
  return a < b ? -1 : Number(a > b);
}
