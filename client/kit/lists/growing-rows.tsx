import { type ReactNode, useState } from "react";

const ROWS_PER_STEP = 60;

interface GrowingRowsProps<Row> {
  rows: readonly Row[];
  /** A new search begins at the top. */
  search: string;
  children: (row: Row) => ReactNode;
}

/** Rows of a command list, drawn in steps as they are scrolled to, so that a long one never holds up the typing. */
export function GrowingRows<Row>({ rows, search, children }: GrowingRowsProps<Row>) {
  const [drawn, setDrawn] = useState({ search, count: ROWS_PER_STEP });
  const count = drawn.search === search ? drawn.count : ROWS_PER_STEP;

  const drawMore = (end: HTMLElement | null) => {
    if (!end) return;
    const observer = new IntersectionObserver(([entry]) => {
      if (entry?.isIntersecting) setDrawn({ search, count: count + ROWS_PER_STEP });
    });
    observer.observe(end);
    return () => observer.disconnect();
  };

  return (
    <>
      {rows.slice(0, count).map(children)}
      {rows.length > count && <div key={count} ref={drawMore} className="-mt-40 pointer-events-none h-40" />}
    </>
  );
}
