/*
 * Sets up tables whose cells keep their spans, column widths and a short list of styles. Both cell
 * types share `cellAttributes` and differ in how they read `colwidth`. Styles pass through
 * `cellStyle` when HTML is read and again when it is written, so a value that entered the document
 * another way is filtered too.
 */
import { Table, TableCell, TableHeader, TableRow } from "@tiptap/extension-table";

/** The styles that a cell may have. Other styles of pasted tables could cover the page around them. */
const CELL_LOOKS =
  /^\s*(?:text-align|vertical-align|font-weight|color|background-color)\s*:[#\w\s(),.%/-]+$/i;

/**
 * Reads leading digits, so `120px` gives 120; `0`, `-3` and `wide` give null.
 */
const wholeNumber = (text: string | null): number | null => {
  const number = Number.parseInt(text ?? "", 10);
  return Number.isInteger(number) && number > 0 ? number : null;
};

const spanAttribute = (name: "colspan" | "rowspan") => ({
  default: 1,
  parseHTML: (element: HTMLElement) => wholeNumber(element.getAttribute(name)) ?? 1,
});

const cellAttributes = {
  colspan: spanAttribute("colspan"),
  rowspan: spanAttribute("rowspan"),
  style: {
    default: null,
    parseHTML: (element: HTMLElement) => cellStyle(element.getAttribute("style")),
    // Documents are shared: what another client wrote is checked as well.
    renderHTML: ({ style }: Record<string, unknown>) => ({ style: cellStyle(style) }),
  },
};

/**
 * `color: red; position: fixed` becomes `color: red`. If nothing is left, null stands for no
 * style.
 */
function cellStyle(style: unknown): string | null {
  const declarations = String(style ?? "")
    .split(";")
    .filter((declaration) => CELL_LOOKS.test(declaration));
  return declarations.length > 0 ? declarations.join(";") : null;
}

export const table = Table.configure({ resizable: true, lastColumnResizable: false });

export const tableCell = TableCell.extend({
  addAttributes: () => ({
    ...cellAttributes,
    colwidth: {
      default: null,
      parseHTML: (element: HTMLElement) => {
        const width = wholeNumber(element.getAttribute("colwidth"));
        return width === null ? null : [width];
      },
    },
  }),
});

export const tableHeader = TableHeader.extend({
  addAttributes: () => ({
    ...cellAttributes,
    colwidth: {
      default: null,
      parseHTML: (element: HTMLElement) => {
        const widths = element.getAttribute("colwidth")?.split(",").map(wholeNumber) ?? [];
        // One bad width discards the whole list, so `100,0` gives null. The length check is needed
        // because `every` is true for an empty list.
        return widths.length > 0 && widths.every((width) => width !== null) ? widths : null;
      },
    },
  }),
});

export const tableRow = TableRow.extend({
  content: "(tableCell | tableHeader)*",
  allowGapCursor: false,
});

/** Rows of editors without header cells, which read those as ordinary ones. */
export const plainTableRow = tableRow.extend({ content: "tableCell+" });

/**
 * Rows of these tables take no header cells, so `th` is read as an ordinary cell.
 */
export const plainTableCell = tableCell.extend({ parseHTML: () => [{ tag: "td" }, { tag: "th" }] });
