import type { Node } from "@tiptap/pm/model";

/** Null where a joined cell reaches from the left or from above, undefined where the row has no cell at all. */
type Place = Node | null | undefined;

interface TableGrid {
  /** Each row with a place for every column that was reached until then. */
  readonly rows: readonly (readonly Place[])[];
  /** Whether every place belongs to just one cell. */
  readonly isWhole: boolean;
}

/** Where the cells of a table stand. Takes no longer than the table is large, whatever its cells say they span. */
export function tableGrid(table: Node): TableGrid {
  /** By column: into how many of the following rows its cell reaches. */
  const reaches: number[] = [];
  let isWhole = true;
  const rows = table.children.map((row) => {
    const places: Place[] = [];
    const reached = () => (reaches[places.length] ?? 0) > 0;
    const passReached = () => {
      while (reached()) {
        reaches[places.length] = (reaches[places.length] ?? 0) - 1;
        places.push(null);
      }
    };
    for (const cell of row.children) {
      passReached();
      const { colspan, rowspan } = cell.attrs;
      for (let column = 0; column < colspan; column++) {
        if (reached()) isWhole = false;
        reaches[places.length] = rowspan - 1;
        places.push(column === 0 ? cell : null);
      }
    }
    passReached();
    while (places.length < reaches.length) {
      places.push(undefined);
      isWhole = false;
      passReached();
    }
    return places;
  });
  const [{ length: width } = []] = rows;
  const isEven = rows.every(({ length }) => length === width) && reaches.every((rest) => rest === 0);
  return { rows, isWhole: isWhole && isEven };
}
