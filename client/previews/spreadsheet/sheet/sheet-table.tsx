import type { CSSProperties, MouseEvent } from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { cn } from "@/client/kit/cn";
import { columnLabel } from "@/shared/office-files/spreadsheet/column-label";
import type {
  SpreadsheetCell,
  SpreadsheetSheet,
} from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import { isDarkFill } from "./cell-colors";
import type { CellPosition } from "./cell-range";
import { columnWidths, rowNumberWidth } from "./column-widths";
import { useDrawnRows } from "./use-drawn-rows";
import "./sheet-table.css";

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
  const steps = Array.from({ length: Math.ceil(drawnRows / stepRows) }, (_, step) => step * stepRows);
  return (
    <table
      data-slot="sheet-table"
      style={{
        width: widths.reduce((sum, width) => sum + width, numberWidth),
        gridTemplateColumns: [numberWidth, ...widths].map((width) => `${width}px`).join(" "),
      }}
      className={cn(
        "bg-background text-foreground text-sm tabular-nums",
        interaction && "cursor-cell select-none",
      )}
      onMouseDown={(event) => {
        const cell = interaction && event.button === PRIMARY_BUTTON ? cellOf(event) : undefined;
        if (!cell) return;
        event.preventDefault();
        interaction?.onPress(cell);
      }}
      onPointerOver={(event) => {
        const cell = interaction && cellOf(event);
        if (cell) interaction?.onEnter(cell);
      }}
    >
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
      {steps.map((from) => (
        <RowStep key={from} sheet={sheet} from={from} to={Math.min(from + stepRows, rows.length)} />
      ))}
    </table>
  );
}

interface RowStepProps {
  readonly sheet: SpreadsheetSheet;
  readonly from: number;
  readonly to: number;
}

/** Rows that are drawn together, and left alone while they are out of sight. */
function RowStep({ sheet, from, to }: RowStepProps) {
  return (
    <tbody style={{ "--rows": to - from } as CSSProperties}>
      {sheet.rows.slice(from, to).map((cells, index) => {
        const rowNumber = sheet.rowNumbers[from + index];
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: rows keep their places, and a file may number two alike.
          <tr key={index} data-row={rowNumber}>
            <th scope="row">{rowNumber}</th>
            {cells.map(drawCell)}
          </tr>
        );
      })}
    </tbody>
  );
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
