import { type BoxPlace, commentBoxPlace, type Rect, type Size } from "../../annotations/geometry";

/** What is in sight of a table, as its scrolling element tells it. */
export type ScrollArea = Pick<Element, "scrollLeft" | "scrollTop" | "clientWidth" | "clientHeight">;

/** Where the comment box opens in the frame around a table: beside the cells and in sight. */
export function placeSpreadsheetComposer(
  rect: Rect,
  frame: Size | undefined,
  area: ScrollArea | undefined,
): BoxPlace {
  const origin = { x: area?.scrollLeft ?? 0, y: area?.scrollTop ?? 0 };
  const surface = {
    width: area?.clientWidth ?? frame?.width ?? rect.x + rect.width,
    height: area?.clientHeight ?? frame?.height ?? rect.y + rect.height,
  };
  const seen = { ...rect, x: rect.x - origin.x, y: rect.y - origin.y };
  const { left, top, width } = commentBoxPlace({ kind: "region", rect: seen }, surface);
  return { left: left + origin.x, top: top + origin.y, width };
}
