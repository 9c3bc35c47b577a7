/** About a screenful. Of smaller blocks the browser has more to watch, and larger ones take long to come into view. */
const ROWS_A_BLOCK = 10;

interface Identified {
  readonly id: string;
}

/** Rows that follow each other, which are drawn or left out of view together. */
export interface RowBlock<Row> {
  /** The id of the block's first row. */
  readonly id: string;
  readonly rows: readonly Row[];
}

/**
 * Gathers rows into blocks. Rows come in above and below, and none must change its block for that: it would be drawn anew.
 * @param firstRows Ids of the rows that have begun a block before.
 */
export function blocksOfRows<Row extends Identified>(
  rows: readonly Row[],
  firstRows: ReadonlySet<string>,
): RowBlock<Row>[] {
  const blocks: { id: string; rows: Row[] }[] = [];
  for (const row of rows) {
    const block = blocks.at(-1);
    if (block && block.rows.length < ROWS_A_BLOCK && !firstRows.has(row.id)) block.rows.push(row);
    else blocks.push({ id: row.id, rows: [row] });
  }
  return blocks;
}
