/*
 * Drives the loader in a box 300 px high, with a query whose pages the tests answer by hand. The
 * list of requests that openList gives out grows with each call of the query, so a test decides
 * when a page comes or fails, and counts what was asked for. To show that nothing more is asked
 * for, a test waits some frames in settle and counts again.
 */
import { QueryClient, QueryClientProvider, useInfiniteQuery } from "@tanstack/react-query";
import { useRef } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { InfiniteListLoader } from "./infinite-list-loader";

const PAGE_SIZE = 10;
const ROW_PX = 40;
const PAGE_PX = PAGE_SIZE * ROW_PX;

interface ListProps {
  readonly request: (page: number) => Promise<number>;
  readonly pageCount: number;
  readonly isUpward: boolean;
}

function List({ request, pageCount, isUpward }: ListProps) {
  const box = useRef<HTMLDivElement>(null);
  const { data, ...query } = useInfiniteQuery({
    queryKey: ["rows"],
    queryFn: ({ pageParam }) => request(pageParam),
    initialPageParam: 0,
    // Pages count from 0: with a pageCount of 1, 0 + 1 < 1 is false and the first page is also the
    // last.
    getNextPageParam: (last) => (last + 1 < pageCount ? last + 1 : undefined),
    retry: false,
  });
  // A new array on each render, so reversing it in place below harms nothing. Page 1 gives rows 10
  // to 19, which stand above row 9 in a list that grows upwards.
  const rows = (data?.pages ?? []).flatMap((page) =>
    Array.from({ length: PAGE_SIZE }, (_, row) => page * PAGE_SIZE + row),
  );
  // Waits for the first page, so that request 0 is the query's own and the later ones are the
  // loader's.
  const loader = data && (
    <InfiniteListLoader {...query} scrollRootRef={box} preserveScrollOnFetch={isUpward} />
  );
  return (
    <div ref={box} data-testid="box" style={{ height: 300, overflowY: "auto" }}>
      {isUpward && loader}
      {(isUpward ? rows.reverse() : rows).map((row) => (
        <div key={row} style={{ height: ROW_PX }}>{`Row ${row}`}</div>
      ))}
      {!isUpward && loader}
    </div>
  );
}

/** Opens a list whose pages come, or fail to, when the test says so. Its first one is there. */
async function openList({ isUpward = false, pageCount = 9 } = {}) {
  // In the order of asking, not by page: a retry adds another entry for the same page.
  const requests: { page: number; answer: (error?: Error) => void }[] = [];
  const request = (page: number) =>
    new Promise<number>((resolve, reject) => {
      requests.push({ page, answer: (error) => (error ? reject(error) : resolve(page)) });
    });
  const screen = await render(
    <QueryClientProvider client={new QueryClient()}>
      <List {...{ request, pageCount, isUpward }} />
    </QueryClientProvider>,
  );
  await expect.poll(() => requests.length).toBe(1);
  requests[0]?.answer();
  await expect.element(screen.getByText("Row 9", { exact: true })).toBeInTheDocument();
  return { requests, screen, box: screen.getByTestId("box").element() };
}

/** Long enough for an observer to have reported and for a request to have followed. */
async function settle() {
  for (let frame = 0; frame < 5; frame += 1) {
    await new Promise((resolve) => requestAnimationFrame(resolve));
  }
}

test("pages are asked for one by one as the end comes near, and no further", async () => {
  const { requests, screen, box } = await openList();
  // The first page ends 100 px below the box, near enough for the second.
  await expect.poll(() => requests.length).toBe(2);
  await expect.element(screen.getByRole("status")).toHaveTextContent("Loading more...");
  requests[1]?.answer();
  await expect.element(screen.getByText("Row 19", { exact: true })).toBeInTheDocument();
  await settle();
  // Twenty rows take 800 px, so the end now lies 500 px below the box, beyond the loader's margin
  // of 150 px.
  expect(requests).toHaveLength(2);
  box.scrollTop = box.scrollHeight;
  await expect.poll(() => requests.map(({ page }) => page)).toEqual([0, 1, 2]);
});

test("nothing is drawn after the last page", async () => {
  const { requests, box } = await openList({ pageCount: 1 });
  await settle();
  // A loader still drawn would add its own height to the 400 px of the ten rows.
  expect([requests.length, box.scrollHeight]).toEqual([1, PAGE_PX]);
});

test("after a failure the list waits for its reader", async () => {
  const { requests, screen, box } = await openList();
  await expect.poll(() => requests.length).toBe(2);
  requests[1]?.answer(new Error("Offline"));
  const retry = screen.getByRole("button", { name: "Try again" });
  await expect.element(retry).toBeInTheDocument();
  // The end is still in view, and a new observer reports that at once. This first report must not
  // count as the reader coming back.
  await settle();
  expect(requests).toHaveLength(2);

  await userEvent.click(retry);
  await expect.poll(() => requests.length).toBe(3);
  requests[2]?.answer(new Error("Offline"));
  await expect.element(retry).toBeInTheDocument();
  // Far enough to leave the end behind, and back again.
  box.insertAdjacentHTML("afterbegin", `<div style="height: 1000px"></div>`);
  box.scrollTop = 0;
  await settle();
  // Leaving the end only arms the loader again; the request follows when the end comes back into
  // view.
  expect(requests).toHaveLength(3);
  box.scrollTop = box.scrollHeight;
  await expect.poll(() => requests.length).toBe(4);
});

test("rows that come in above leave the reader's rows where they are", async () => {
  const { requests, screen, box } = await openList({ isUpward: true });
  const placeOf = (row: string) =>
    screen.getByText(row, { exact: true }).element().getBoundingClientRect().top;
  await expect.poll(() => requests.length).toBe(2);

  // The reader scrolls on while the page loads, and a row comes in below.
  box.scrollTop = 60;
  box.insertAdjacentHTML("beforeend", `<div style="height: 70px"></div>`);
  await settle();
  // Measured after the reader's scrolling and the new row below, because the place to keep is the
  // one right before the page is drawn.
  const before = placeOf("Row 5");
  requests[1]?.answer();
  await expect.element(screen.getByText("Row 19", { exact: true })).toBeInTheDocument();
  // The content grows by 400 px and scrollTop with it, from 60 to 460. The 70 px row is in the
  // heights before and after, so it adds nothing.
  expect([placeOf("Row 5"), box.scrollTop]).toEqual([before, 60 + PAGE_PX]);
  await settle();
  expect([placeOf("Row 5"), requests.length]).toEqual([before, 2]);

  box.scrollTop = 0;
  await expect.poll(() => requests.length).toBe(3);
  requests[2]?.answer(new Error("Offline"));
  const retry = screen.getByRole("button", { name: "Try again" });
  await expect.element(retry).toBeInTheDocument();
  // A failed fetch ends like one that worked, but the height is the same, so nothing is scrolled.
  expect(box.scrollTop).toBe(0);

  await userEvent.click(retry);
  await expect.poll(() => requests.length).toBe(4);
  requests[3]?.answer();
  await expect.element(screen.getByText("Row 29", { exact: true })).toBeInTheDocument();
  expect(box.scrollTop).toBe(PAGE_PX);
});
