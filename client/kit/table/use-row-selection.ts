import type { Updater } from "@tanstack/react-table";
import { useRef, useState } from "react";
import type { RowSelection } from "./data-table-features";

export interface RowSelectionOptions {
  /** The selected rows' ids. Given together with `onRowSelectionChange` it makes the selection the caller's. */
  rowSelection?: RowSelection | undefined;
  onRowSelectionChange?: ((selection: RowSelection) => void) | undefined;
}

/** Which rows are selected: as the table's owner says, or by itself when the owner says nothing. */
export function useRowSelection({ rowSelection, onRowSelectionChange }: RowSelectionOptions) {
  const [ownSelection, setOwnSelection] = useState<RowSelection>({});
  const selection = rowSelection ?? ownSelection;
  const lastPassedOn = useRef(selection);

  const changeSelection = (change: Updater<RowSelection>) => {
    const next = typeof change === "function" ? change(selection) : change;
    lastPassedOn.current = next;
    if (!rowSelection) setOwnSelection(next);
    onRowSelectionChange?.(next);
  };

  /** Whether the owner emptied the selection: the row toggled before is then forgotten. */
  const wasClearedOutside = () => isEmpty(selection) && !isEmpty(lastPassedOn.current);

  return { selection, changeSelection, wasClearedOutside };
}

function isEmpty(selection: RowSelection): boolean {
  return Object.keys(selection).length === 0;
}
