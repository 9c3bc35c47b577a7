/*
 * Puts a vertical toolbar beside the table column or row that is selected through its grip.
 * FloatingPanel decides with isLineSelected whether to show it and places it by the rectangle of
 * the selected cells. The items run table commands and leave the panel alone, so it stays for the
 * next command while the selection still passes the test.
 */
import { flip, offset, shift } from "@floating-ui/dom";
import type { Editor } from "@tiptap/core";
import { MenuItem } from "@/client/editor/menus/menu-item";
import { FloatingPanel } from "@/client/editor/menus/panel/floating-panel";
import { Toolbar } from "@/client/editor/menus/toolbar";
import { isLineSelected, selectedCellsRect } from "./table-selection";

/** The grips stay free above their table. */
const GAP_PX = 16;
/**
 * A list given here replaces the panel's default one, so flip and shift have to be repeated to
 * keep the menu within the window.
 */
const MIDDLEWARE = [offset(GAP_PX), flip({ padding: 8 }), shift({ padding: 8 })];

interface TableMenuProps {
  readonly editor: Editor;
}

/** Works on the column that is selected through its grip. */
export function TableColumnMenu({ editor }: TableMenuProps) {
  // Starts a new chain for each click. The focus goes back to the text first, which matters when
  // an item was reached by keyboard.
  const chain = () => editor.chain().focus();
  return (
    <FloatingPanel
      editor={editor}
      menuKey="tableColumnMenu"
      shouldShow={isColumnSelected}
      anchor={selectedCellsRect}
      middleware={MIDDLEWARE}
    >
      <Toolbar.Wrapper isVertical aria-label="Column">
        <MenuItem
          close={false}
          icon="IconArrowWallLeft"
          label="Add column before"
          analyticsId="add-column-before"
          onClick={() => chain().addColumnBefore().run()}
        />
        <MenuItem
          close={false}
          icon="IconArrowWallRight"
          label="Add column after"
          analyticsId="add-column-after"
          onClick={() => chain().addColumnAfter().run()}
        />
        <MenuItem
          close={false}
          icon="IconTrashCan"
          label="Delete column"
          variant="danger"
          analyticsId="delete-column"
          onClick={() => chain().deleteColumn().run()}
        />
      </Toolbar.Wrapper>
    </FloatingPanel>
  );
}

/** Works on the row that is selected through its grip. */
export function TableRowMenu({ editor }: TableMenuProps) {
  const chain = () => editor.chain().focus();
  // Without middleware of its own, this menu keeps the panel's default gap of 8 pixels. It lines
  // up with the start of the row, where a centred one would stand over the middle of a wide table.
  return (
    <FloatingPanel
      editor={editor}
      menuKey="tableRowMenu"
      shouldShow={isRowSelected}
      anchor={selectedCellsRect}
      placement="top-start"
    >
      <Toolbar.Wrapper isVertical aria-label="Row">
        <MenuItem
          close={false}
          icon="IconArrowUpWall"
          label="Add row before"
          analyticsId="add-row-before"
          onClick={() => chain().addRowBefore().run()}
        />
        <MenuItem
          close={false}
          icon="IconArrowDownWall"
          label="Add row after"
          analyticsId="add-row-after"
          onClick={() => chain().addRowAfter().run()}
        />
        <MenuItem
          close={false}
          icon="IconTrashCan"
          label="Delete row"
          variant="danger"
          analyticsId="delete-row"
          onClick={() => chain().deleteRow().run()}
        />
      </Toolbar.Wrapper>
    </FloatingPanel>
  );
}

/**
 * Kept outside the components so that the function stays the same between renders; FloatingPanel's
 * effect depends on it and would otherwise subscribe again each time.
 */
const isColumnSelected = (editor: Editor) => isLineSelected(editor, "column");
/**
 * In a table with one row of three cells, selecting all of them can still count as the row, but
 * not as a column.
 */
const isRowSelected = (editor: Editor) => isLineSelected(editor, "row");
