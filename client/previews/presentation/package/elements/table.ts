import { childOf, childrenOf, descendantOf, numberOf } from "@/client/previews/package/package-xml";
import { readLineColor } from "../fills";
import type { PartContext } from "../slide-context";
import type { SlideBounds, SlideTable, TableCell } from "../slide-model";
import { readAlignment, readTextColor } from "../text/text-levels";
import { flagOf } from "../units";

export function readTable(table: Element, bounds: SlideBounds, context: PartContext): SlideTable {
  const columnWidths = childrenOf(childOf(table, "tblGrid"), "gridCol").map((column) =>
    numberOf(column, "w", 0),
  );
  const rows = childrenOf(table, "tr");
  return {
    type: "table",
    bounds,
    columnWidths,
    rows: rows.map((row, index) => {
      const cells = childrenOf(row, "tc");
      const columns = Math.max(columnWidths.length, cells.length);
      return {
        height: numberOf(row, "h", 0),
        cells: cells.map((cell, column) => readCell(cell, columns - column, rows.length - index, context)),
      };
    }),
  };
}

/** A cell reaches no further than the table, whatever it says. */
function readCell(cell: Element, columnsLeft: number, rowsLeft: number, context: PartContext): TableCell {
  const body = childOf(cell, "txBody");
  const run = descendantOf(body, "rPr");
  return {
    text: childrenOf(body, "p").map(textOf).join("\n"),
    fill: readLineColor(childOf(cell, "tcPr"), context.colorScheme),
    textColor: readTextColor(run, context),
    isBold: flagOf(run, "b") ?? false,
    alignment: readAlignment(descendantOf(body, "pPr")) ?? "left",
    gridSpan: spanOf(cell, "gridSpan", columnsLeft),
    rowSpan: spanOf(cell, "rowSpan", rowsLeft),
    merged: (flagOf(cell, "hMerge") || flagOf(cell, "vMerge")) ?? false,
  };
}

function textOf(paragraph: Element): string {
  return childrenOf(paragraph)
    .map((part) => (part.localName === "br" ? "\n" : (childOf(part, "t")?.textContent ?? "")))
    .join("");
}

function spanOf(cell: Element, name: string, most: number): number {
  return Math.min(Math.max(Math.trunc(numberOf(cell, name, 1)), 1), most);
}
