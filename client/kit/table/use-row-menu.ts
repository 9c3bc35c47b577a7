import type { RowData } from "@tanstack/react-table";
import { type ReactNode, type SyntheticEvent, useState } from "react";
import type { TableModel } from "./data-table-features";

/** The entries of a record's context menu, or nothing. */
export type BuildMenu<Data extends RowData> = (record: Data) => ReactNode;

/** Lets one context menu serve all rows of a table: a menu for each would make long lists slow to draw. */
export function useRowMenu<Data extends RowData>(
  table: TableModel<Data>,
  build: BuildMenu<Data> | undefined,
) {
  const [menu, setMenu] = useState<{ readonly rowId: string; readonly isOpen: boolean }>();
  const { rowsById } = table.getRowModel();
  const contentOf = (rowId: string | undefined) => {
    const row = rowId === undefined ? undefined : rowsById[rowId];
    return row && build?.(row.original);
  };
  const content = contentOf(menu?.rowId);
  const isOpen = menu?.isOpen === true && Boolean(content);

  return {
    isOpen,
    rowId: menu?.rowId,
    content,
    setIsOpen: (isOpen: boolean) => setMenu((current) => current && { ...current, isOpen }),

    /** Runs before the menu opens, and keeps it closed where the click meets no row that has one. */
    chooseRow(event: SyntheticEvent<HTMLElement> & { preventBaseUIHandler: () => void }) {
      const rowId = rowIdAt(event.target);
      if (rowId !== undefined && contentOf(rowId)) {
        setMenu({ rowId, isOpen });
        return;
      }
      event.preventBaseUIHandler();
      // Further up, the menu would still keep the platform's own away.
      event.stopPropagation();
    },
  };
}

function rowIdAt(target: EventTarget): string | undefined {
  const row = target instanceof Element ? target.closest<HTMLElement>("tr[data-row-id]") : null;
  return row?.dataset.rowId;
}
