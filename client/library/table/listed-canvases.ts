import type { Canvas } from "@/api/types";

const NO_CANVASES: readonly Canvas[] = [];

/** The rows of a list that is read page by page. A canvas may come twice when others were edited between two pages. */
export function listedCanvases(
  pages: readonly { readonly data: readonly Canvas[] }[] | undefined,
): readonly Canvas[] {
  return pages
    ? [...new Map(pages.flatMap(({ data }) => data).map((canvas) => [canvas.id, canvas])).values()]
    : NO_CANVASES;
}

interface PagedList {
  readonly isPending: boolean;
  readonly isFetching: boolean;
  readonly hasNextPage: boolean;
}

/** Whether an empty list is no answer yet: all that was read may have been deleted at once, and the rest is on its way. */
export function awaitsCanvases(
  canvases: readonly Canvas[],
  { isPending, isFetching, hasNextPage }: PagedList,
): boolean {
  return isPending || (canvases.length === 0 && hasNextPage && isFetching);
}
