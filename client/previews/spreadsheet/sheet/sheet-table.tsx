import type { MouseEvent } from "react";
import { cn } from "@/client/kit/cn";
import type { SpreadsheetCell, SpreadsheetSheet } from "../reading/spreadsheet-workbook";
import { isDarkFill } from "./cell-colors";
import { type CellPosition, columnLabel } from "./cell-range";
import { columnWidths, rowNumberWidth } from "./column-widths";
import { useDrawnRows } from "./use-drawn-rows";

/** What is told of the pointer on the cells. */
export interface CellInteraction {
  readonly onPress: (cell: CellPosition) => void;
  readonly onEnter: (cell: CellPosition) => void;
}

interface SheetTableProps {
  readonly sheet: SpreadsheetSheet;
  /** Cells are chosen, not their texts. */
  readonly interaction?: CellInteraction | undefined;
}

/** One sheet, as rows and columns with their numbers and letters. Takes a key for each sheet. */
export function SheetTable({ sheet, interaction }: SheetTableProps) {
  const { rows, rowNumbers, visibleColumnCount } = sheet;
  const { drawnRows, stepRows } = useDrawnRows(rows.length, visibleColumnCount);
  if (rows.length === 0) return <p className="p-6 text-muted-foreground text-sm">Empty sheet</p>;

  const widths = columnWidths(sheet);
  const numberWidth = rowNumberWidth(rowNumbers);
  return (
    <table
      style={{ width: widths.reduce((sum, width) => sum + width, numberWidth) }}
      // One place for the looks of up to fifty thousand cells.
      className={cn(
        "table-fixed border-separate border-spacing-0 bg-background text-foreground text-sm tabular-nums",
        "[&_td]:whitespace-pre-wrap [&_td]:border-border [&_td]:border-e [&_td]:border-b [&_td]:px-2 [&_td]:py-1 [&_td]:align-top [&_td]:wrap-anywhere",
        "[&_th]:sticky [&_th]:z-10 [&_th]:border-border [&_th]:border-e [&_th]:border-b [&_th]:bg-elevation-2 [&_th]:px-2 [&_th]:py-1 [&_th]:font-normal [&_th]:text-muted-foreground [&_th]:text-xs",
        "[&_tbody_th]:start-0 [&_tbody_th]:text-end [&_tbody_th]:align-top [&_thead_th]:top-0",
        "[&_thead_td]:sticky [&_thead_td]:start-0 [&_thead_td]:top-0 [&_thead_td]:z-20 [&_thead_td]:bg-elevation-2",
        interaction && "select-none [&_td]:cursor-cell",
      )}
      onMouseDown={(event) => {
        const cell = interaction && event.button === 0 ? cellOf(event) : undefined;
        if (!cell) return;
        event.preventDefault();
        interaction?.onPress(cell);
      }}
      onPointerOver={(event) => {
        const cell = interaction && cellOf(event);
        if (cell) interaction?.onEnter(cell);
      }}
    >
      <colgroup>
        <col style={{ width: numberWidth }} />
        {widths.map((width, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: columns have no other name.
          <col key={index} style={{ width }} />
        ))}
      </colgroup>
      <thead>
        <tr>
          <td aria-hidden />
          {widths.map((_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: columns have no other name.
            <th key={index} scope="col">
              {columnLabel(index + 1)}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {Array.from({ length: Math.ceil(drawnRows / stepRows) }, (_, step) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: steps only follow each other.
          <RowStep key={step} sheet={sheet} from={step * stepRows} to={(step + 1) * stepRows} />
        ))}
      </tbody>
    </table>
  );
}

interface RowStepProps {
  readonly sheet: SpreadsheetSheet;
  readonly from: number;
  readonly to: number;
}

/** Rows that are drawn together, and not again with those that follow. */
function RowStep({ sheet, from, to }: RowStepProps) {
  return sheet.rows.slice(from, to).map((cells, index) => {
    const rowNumber = sheet.rowNumbers[from + index];
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: rows keep their places, and a file may number two alike.
      <tr key={index} data-row={rowNumber}>
        <th scope="row">{rowNumber}</th>
        {cells.map(drawCell)}
      </tr>
    );
  });
}

/** Numbers and dates stand at the end of their cells, as in the programs that write them. */
const FIGURE = /^[^\p{L}]{0,3}\d[\d\s.,:/%-]*[^\p{L}]{0,3}$/u;

function drawCell({ value, backgroundColor }: SpreadsheetCell, index: number) {
  const alignment = FIGURE.test(value) ? "text-end" : undefined;
  if (!backgroundColor) {
    return (
      <td key={index} className={alignment}>
        {value}
      </td>
    );
  }
  const isDark = isDarkFill(backgroundColor);
  return (
    <td
      key={index}
      // The text of the dark theme is as light as the fill.
      className={cn(alignment, !isDark && "dark:text-background")}
      style={{ backgroundColor, color: isDark ? "#ffffff" : undefined }}
    >
      {value}
    </td>
  );
}

/** The cell under the pointer, from where it stands in the table: fifty thousand handlers would take long to attach. */
function cellOf({ target }: Pick<MouseEvent, "target">): CellPosition | undefined {
  const cell = target instanceof Element ? target.closest("td") : null;
  const rowNumber = Number(cell?.closest("tr")?.dataset.row);
  return cell && rowNumber ? { rowNumber, columnNumber: cell.cellIndex } : undefined;
}
