import { type ReactNode, useState } from "react";

interface GrowingRowsProps<Row> {
  rows: readonly Row[];
  /** A new search begins at the top. */
  search: string;
  step?: number;
  children: (row: Row, place: number) => ReactNode;
}

/** Rows of a long list, drawn in steps as they are scrolled to, so that they never hold up the typing. */
export function GrowingRows<Row>({ rows, search, step = 60, children }: GrowingRowsProps<Row>) {
  const [drawn, setDrawn] = useState({ search, count: 0 });
  const count = Math.max(step, drawn.search === search ? drawn.count : 0);

  const drawMore = (end: HTMLElement | null) => {
    if (!end) return;
    const observer = new IntersectionObserver(([entry]) => {
      if (entry?.isIntersecting) setDrawn({ search, count: count + step });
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
