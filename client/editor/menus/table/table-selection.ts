import type { Editor } from "@tiptap/core";
import { CellSelection, selectedRect } from "@tiptap/pm/tables";
import type { GripKind } from "@/client/editor/blocks/tables/table-grips";
import { elementAtSelection } from "@/client/editor/menus/panel/element-at-selection";

/** Whether a column or row was selected through its grip. */
export function isLineSelected(editor: Editor, kind: GripKind): boolean {
  if (editor.isDestroyed || !(editor.state.selection instanceof CellSelection)) return false;
  if (isTableSelected(editor, kind)) return false;
  const cell = elementAtSelection(editor.view)?.closest("td, th");
  return Boolean(cell?.querySelector(`a.grip-${kind}.selected`));
}

/** Whether the whole table is selected, and not just its only column or its only row. */
function isTableSelected({ state }: Editor, kind: GripKind): boolean {
  const { left, right, top, bottom, map } = selectedRect(state);
  const isWhole = right - left === map.width && bottom - top === map.height;
  return isWhole && (kind === "column" ? map.width > 1 : map.height > 1 || map.width === 1);
}

/** The window's rectangle around the selected cells. */
export function selectedCellsRect({ view, state: { selection } }: Editor): DOMRect {
  const { $anchorCell, $headCell } = selection instanceof CellSelection ? selection : {};
  const cells = [$anchorCell, $headCell].map((place) => place && view.nodeDOM(place.pos));
  const [first, second] = cells.map((cell) => cell instanceof Element && cell.getBoundingClientRect());
  if (!first || !second) return new DOMRect();
  const left = Math.min(first.left, second.left);
  const top = Math.min(first.top, second.top);
  const width = Math.max(first.right, second.right) - left;
  const height = Math.max(first.bottom, second.bottom) - top;
  return new DOMRect(left, top, width, height);
}
