/*
 * Imitates a paged service with timers and shows three lists on top of it: one that grows
 * downwards, one that grows upwards and one that turns its pages. Row numbers are computed from
 * the page or the start offset, so a gap or a repeated page is easy to spot. The checkbox at the
 * top makes further pages of the two growing lists fail; the turned list isn't connected to it.
 */
import { useInfiniteQuery } from "@tanstack/react-query";
import { useId, useRef, useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Label } from "@/client/kit/forms/label";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ListPager } from "@/client/kit/lists/list-pager";
import { useTurnedPages } from "@/client/kit/lists/use-turned-pages";

const PAGE_SIZE = 20;
const PAGE_COUNT = 12;
const ANSWER_MS = 700;

function EndlessLists() {
  const [isOffline, setIsOffline] = useState(false);
  const id = useId();
  // A checkbox can also report "indeterminate"; comparing with true keeps the state a plain
  // boolean.
  return (
    <>
      <Specimen title="Service" note="A list whose page failed waits until its reader asks again.">
        <Checkbox id={id} checked={isOffline} onCheckedChange={(checked) => setIsOffline(checked === true)} />
        <Label htmlFor={id}>Let the next pages fail</Label>
      </Specimen>
      <Specimen title="Downwards" className="block">
        <Rows name="down" isOffline={isOffline} />
      </Specimen>
      <Specimen title="Upwards" note="Older rows come in above and move nothing." className="block">
        <Rows name="up" isUpward isOffline={isOffline} />
      </Specimen>
      <Specimen title="Page by page" note="A page that was read once shows at once." className="block">
        <TurnedRows />
      </Specimen>
    </>
  );
}

interface RowsProps {
  readonly name: string;
  readonly isUpward?: boolean;
  readonly isOffline: boolean;
}

/**
 * The name is part of the query key, so the two lists keep separate pages in the cache. Sharing a
 * name would make them load together.
 */
function Rows({ name, isUpward = false, isOffline }: RowsProps) {
  const box = useRef<HTMLDivElement>(null);
  const { data, ...query } = useInfiniteQuery({
    queryKey: ["gallery", "rows", name],
    async queryFn({ pageParam }) {
      await new Promise((resolve) => setTimeout(resolve, ANSWER_MS));
      // The flag is the one from the render that supplied this function, so ticking the box during
      // the wait doesn't fail a request already under way.
      if (isOffline) throw new Error("The service can't be reached");
      return pageParam;
    },
    initialPageParam: 0,
    // Pages count from 0: after page 10 comes 11, and after 11 the result is undefined, which ends
    // the list at 240 rows.
    getNextPageParam: (last) => (last + 1 < PAGE_COUNT ? last + 1 : undefined),
  });
  // Each loaded page is just its number, and the rows are derived from it: page 2 gives 41 to 60.
  // Before the first answer the list is empty.
  const rows = (data?.pages ?? []).flatMap((page) =>
    Array.from({ length: PAGE_SIZE }, (_, row) => page * PAGE_SIZE + row + 1),
  );
  // Left out until the first page is there. It watches the scrolling box through the ref, and
  // keeps the scroll position when rows are added above.
  const loader = data && (
    <InfiniteListLoader {...query} scrollRootRef={box} preserveScrollOnFetch={isUpward} />
  );
  // Upwards, the loader stands first and the rows run from highest to lowest, so a new page
  // appears at the top. Reversing in place is harmless because rows is a new array on every
  // render.
  return (
    <div
      ref={box}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: a list that scrolls has to be reached by keyboard.
      tabIndex={0}
      className="h-64 overflow-y-auto rounded-lg border border-border px-3 text-sm"
    >
      {isUpward && loader}
      {(isUpward ? rows.reverse() : rows).map((row) => (
        <p key={row} className="flex h-7 items-center tabular-nums">
          Row {row}
        </p>
      ))}
      {!isUpward && loader}
    </div>
  );
}

const ROW_COUNT = 13;
const ROWS_ON_PAGE = 5;

function TurnedRows() {
  const query = useInfiniteQuery({
    queryKey: ["gallery", "turned rows"],
    async queryFn({ pageParam: start }) {
      await new Promise((resolve) => setTimeout(resolve, ANSWER_MS));
      // The last page is short: starting at 10, three of the 13 rows are left, so it holds 11, 12
      // and 13.
      const count = Math.min(ROWS_ON_PAGE, ROW_COUNT - start);
      return { data: Array.from({ length: count }, (_, row) => start + row + 1) };
    },
    initialPageParam: 0,
    // The next start follows from the number of pages loaded: 5, then 10, then undefined because
    // 15 is past the 13 rows.
    getNextPageParam: (_last, pages) =>
      pages.length * ROWS_ON_PAGE < ROW_COUNT ? pages.length * ROWS_ON_PAGE : undefined,
  });
  const pages = useTurnedPages(query);
  return (
    <div className="rounded-lg border border-border text-sm">
      {pages.rows.map((row) => (
        <p key={row} className="flex h-7 items-center px-4 tabular-nums">
          Row {row}
        </p>
      ))}
      <ListPager {...pages} pageSize={ROWS_ON_PAGE} analyticsId="gallery" analyticsCategory="gallery" />
    </div>
  );
}

export default { title: "Endless lists", view: EndlessLists };
