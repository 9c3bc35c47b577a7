import type { Editor } from "@tiptap/core";
import { type EditorState, Plugin, PluginKey } from "@tiptap/pm/state";
import { CellSelection, isInTable, selectedRect, type TableMap } from "@tiptap/pm/tables";
import { Decoration, DecorationSet, type EditorView } from "@tiptap/pm/view";

export type GripKind = "column" | "row";

interface Grip {
  /** The position of the cell that carries the grip, counted from the table's beginning. */
  readonly cell: number;
  readonly isSelected: boolean;
}

/**
 * Handles along the first row or column of the table that holds the caret. Each selects its whole column or row; the
 * table menus open at those whose column or row is selected.
 */
export function tableGrips(editor: Editor, kind: GripKind): Plugin {
  return new Plugin({
    key: new PluginKey(`grip-${kind}`),
    props: { decorations: (state) => (editor.isEditable ? gripsIn(state, kind) : null) },
  });
}

function gripsIn(state: EditorState, kind: GripKind): DecorationSet | null {
  if (!isInTable(state)) return null;
  const { map, tableStart, ...selected } = selectedRect(state);
  const isWhole =
    state.selection instanceof CellSelection &&
    (kind === "column"
      ? selected.bottom - selected.top === map.height
      : selected.right - selected.left === map.width);
  const [first, end] = kind === "column" ? [selected.left, selected.right] : [selected.top, selected.bottom];
  const grips = firstCells(map, kind).map(
    ({ cell, index }): Grip => ({
      cell,
      isSelected: isWhole && index >= first && index < end,
    }),
  );
  return DecorationSet.create(
    state.doc,
    grips.map(({ cell, isSelected }, place) => {
      const names = [
        `grip-${kind}`,
        isSelected && "selected",
        place === 0 && "first",
        place === grips.length - 1 && "last",
      ];
      const className = names.filter(Boolean).join(" ");
      return Decoration.widget(
        tableStart + cell + 1,
        (view, getPosition) => drawGrip(view, getPosition, kind, className),
        {
          key: className,
          side: -1,
          ignoreSelection: true,
        },
      );
    }),
  );
}

/** The cells that begin the columns or rows; one that spans several has one grip for them. */
function firstCells(map: TableMap, kind: GripKind): { readonly cell: number; readonly index: number }[] {
  const [length, step] = kind === "column" ? [map.width, 1] : [map.height, map.width];
  const cells = Array.from({ length }, (_, index) => ({ cell: map.map[index * step] ?? 0, index }));
  return cells.filter(({ cell }, index) => cell !== cells[index - 1]?.cell);
}

function drawGrip(
  view: EditorView,
  getPosition: () => number | undefined,
  kind: GripKind,
  className: string,
): HTMLElement {
  const grip = document.createElement("a");
  grip.className = className;
  // With the keyboard a column or row is selected cell by cell.
  grip.ariaHidden = "true";
  grip.addEventListener("mousedown", (event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
    const position = getPosition();
    if (position !== undefined) selectLine(view, position - 1, kind);
  });
  return grip;
}

function selectLine(view: EditorView, cell: number, kind: GripKind): void {
  const $cell = view.state.doc.resolve(cell);
  const selection = kind === "column" ? CellSelection.colSelection($cell) : CellSelection.rowSelection($cell);
  view.dispatch(view.state.tr.setSelection(selection));
  view.focus();
}
