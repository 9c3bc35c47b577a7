/*
 * Runs the hooks of the user interface in a real browser, first the small ones for values,
 * storage, dates, titles and window width, then the scrolling of lists. Tests of time use fake
 * timers, which are taken back after each test. The scroll tests use real frames and layout, and
 * share two small components whose heights are chosen so that the expected positions can be worked
 * out. Storage is emptied before each test, because places and view state outlive the component
 * that wrote them.
 */
import { useState } from "react";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { render, renderHook } from "vitest-browser-react";
import { DAY_MS, MINUTE_MS } from "@/shared/durations";
import { type ConfettiBurst, useConfettiBurst } from "./confetti";
import { useDebouncedValue } from "./use-debounced-value";
import { useIsMobile } from "./use-is-mobile";
import { usePageTitle } from "./use-page-title";
import { useStickyScroll } from "./use-sticky-scroll";
import { useStorageState } from "./use-storage-state";
import { useToday } from "./use-today";

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

afterEach(() => {
  vi.useRealTimers();
});

test("a value is taken over once it has settled", async () => {
  vi.useFakeTimers();
  const { result, rerender, act } = await renderHook((text?: string) => useDebouncedValue(text), {
    initialProps: "a",
  });
  await rerender("ab");
  await act(() => vi.advanceTimersByTime(299));
  await rerender("abc");
  // This makes 598 ms since "ab" but only 299 since "abc": each change begins the 300 ms anew, so
  // the first value still stands.
  await act(() => vi.advanceTimersByTime(299));
  expect(result.current).toBe("a");
  await act(() => vi.advanceTimersByTime(1));
  expect(result.current).toBe("abc");
});

test("view state is stored after a pause, and at once when the view or the page goes", async () => {
  vi.useFakeTimers();
  const { result, act, unmount } = await renderHook(() =>
    useStorageState({ key: "width", defaultValue: 240 }),
  );
  // Even the default is written only after the pause of 300 ms.
  expect(localStorage.getItem("width")).toBeNull();
  await act(() => vi.advanceTimersByTime(300));
  expect(localStorage.getItem("width")).toBe("240");

  await act(() => result.current[1]((width) => width + 10));
  expect(localStorage.getItem("width")).toBe("240");
  // No time has passed on the fake clock since the change to 250, so only the event can have
  // caused the write. The unmount below is checked in the same way with 300.
  window.dispatchEvent(new Event("pagehide"));
  expect(localStorage.getItem("width")).toBe("250");

  await act(() => result.current[1](300));
  await unmount();
  expect(localStorage.getItem("width")).toBe("300");
});

test("a stored text that can't be read gives way to the default", async () => {
  // A lone brace isn't valid JSON, so parsing it throws.
  localStorage.setItem("width", "{");
  const { result } = await renderHook(() => useStorageState({ key: "width", defaultValue: 240 }));
  expect(result.current[0]).toBe(240);
});

test("at midnight a view shows the new day", async () => {
  // Months count from zero: this is one second before the end of 20 March.
  vi.useFakeTimers({ now: new Date(2025, 2, 20, 23, 59, 59) });
  const { result, rerender, act } = await renderHook(() => useToday());
  const thursday = result.current;
  expect(thursday).toEqual(new Date(2025, 2, 20));
  await rerender();
  // The same object, not just an equal date: effects and memos that depend on it don't run again
  // with each render.
  expect(result.current).toBe(thursday);
  await act(() => vi.advanceTimersByTime(1000));
  expect(result.current).toEqual(new Date(2025, 2, 21));
  await act(() => vi.advanceTimersByTime(DAY_MS));
  expect(result.current).toEqual(new Date(2025, 2, 22));

  // The computer sleeps over the weekend: its clock goes on, timers don't.
  vi.setSystemTime(new Date(2025, 2, 24, 9));
  await act(() => vi.advanceTimersByTime(MINUTE_MS));
  expect(result.current).toEqual(new Date(2025, 2, 24));
});

test("a page names its window until it goes", async () => {
  const { rerender, unmount } = await renderHook((title?: string) => usePageTitle(title), {
    initialProps: "Launch plan",
  });
  expect(document.title).toBe("Launch plan · Korvel");
  // A page whose title isn't known yet leaves the product's name alone, without the separator.
  await rerender(undefined);
  expect(document.title).toBe("Korvel");
  await rerender("Launch");
  await unmount();
  expect(document.title).toBe("Korvel");
});

test("a window that becomes narrow is told so", async () => {
  await page.viewport(1200, 800);
  const { result } = await renderHook(() => useIsMobile());
  expect(result.current).toBe(false);
  await page.viewport(400, 800);
  // The change of width reaches the hook a little after the viewport has changed, so the test has
  // to wait for it.
  await vi.waitFor(() => expect(result.current).toBe(true));
  // The viewport is shared with the tests that follow, so the wide one is put back.
  await page.viewport(1200, 800);
});

test("a page keeps its layout, and with it what is open there, while it is printed", async () => {
  const showOn = async (media: string) => {
    await cdp().send("Emulation.setEmulatedMedia", { media });
  };
  // Runs after a failure too, so that later tests aren't laid out for print.
  onTestFinished(() => showOn(""));
  await page.viewport(1200, 800);
  const seen = vi.fn();
  const { rerender } = await renderHook(() => seen(useIsMobile()));
  await showOn("print");
  await page.viewport(700, 800);
  await rerender();
  // Looks at the value of every render, not just the last: a single narrow one in between would
  // already have swapped the layout and closed what was open.
  expect(seen.mock.calls.flat()).not.toContain(true);
  await page.viewport(1200, 800);
});

test("quick clicks throw more and more, up to a limit, and a pause starts small again", async () => {
  vi.useFakeTimers();
  const bursts: ConfettiBurst[] = [];
  const { result } = await renderHook(() => useConfettiBurst(undefined, (burst) => bursts.push(burst)));
  const click = () => result.current({ clientX: 0, clientY: window.innerHeight });
  // Each click adds 3 pieces to the burst: the 26th throws 78, and the 27th would throw 81 but
  // stops at the limit of 80. After the pause of a second the 29th begins at 3 again.
  for (let count = 0; count < 28; count += 1) click();
  vi.advanceTimersByTime(1000);
  click();
  const counts = bursts.map((burst) => burst.particleCount);
  expect([counts[0], counts[1], counts[2], counts[25], counts[26], counts[27], counts[28]]).toEqual([
    3, 6, 9, 78, 80, 80, 3,
  ]);
  // The origin is a share of the window's size, so a click at its lower left corner gives 0 and 1.
  expect(bursts[0]?.origin).toEqual({ x: 0, y: 1 });
});

/**
 * A list of 20 px a row in a view of 200 px. It begins 400 px high, so its end is at a scroll
 * position of 200; each press on Add makes it 400 px longer and moves the end to 600, then 1000.
 * The label of the second button shows whether the hook still follows.
 */
function List({ storageKey, disabled }: { readonly storageKey?: string; readonly disabled?: boolean }) {
  const [count, setCount] = useState(20);
  const scroll = useStickyScroll({
    scrollDependencies: [count],
    storageKey,
    disabled,
    initScrollAtBottom: true,
  });
  return (
    <>
      <div
        ref={scroll.scrollContainerRef}
        onScroll={scroll.handleStickyScroll}
        data-testid="list"
        style={{ height: 200, overflowY: "auto" }}
      >
        <div style={{ height: count * 20 }} />
      </div>
      <button type="button" onClick={() => setCount(count + 20)}>
        Add
      </button>
      <button type="button" onClick={() => scroll.scrollToBottom()}>
        {scroll.isSticky ? "Following" : "To the end"}
      </button>
    </>
  );
}

function list(): HTMLElement {
  return page.getByTestId("list").element() as HTMLElement;
}

/** As with a wheel: the page hears of the hand before the list moves. */
function scrollByHand(top: number): void {
  // Without this event the hook couldn't tell a scroll by the user from one of its own.
  list().dispatchEvent(new WheelEvent("wheel"));
  list().scrollTo({ top, behavior: "instant" });
}

function distanceFromEnd(): number {
  return list().scrollHeight - list().clientHeight - list().scrollTop;
}

const nextFrame = () => new Promise(requestAnimationFrame);

test("a list follows its end until the user scrolls away, and again when asked to", async () => {
  const screen = await render(<List />);
  expect(distanceFromEnd()).toBeLessThanOrEqual(1);
  await userEvent.click(screen.getByText("Add"));
  await vi.waitFor(() => expect(distanceFromEnd()).toBeLessThanOrEqual(1));
  await expect.element(screen.getByText("Following")).toBeVisible();

  scrollByHand(100);
  await expect.element(screen.getByText("To the end")).toBeVisible();
  await userEvent.click(screen.getByText("Add"));
  // The end has moved from 200 to 600, but a list that isn't followed stays put.
  expect(list().scrollTop).toBe(100);

  await userEvent.click(screen.getByText("To the end"));
  await vi.waitFor(() => expect(distanceFromEnd()).toBeLessThanOrEqual(1));
  await userEvent.click(screen.getByText("Add"));
  await vi.waitFor(() => expect(distanceFromEnd()).toBeLessThanOrEqual(1));
});

test("a list goes on following its end when one scroll ends during the next", async () => {
  const screen = await render(<List />);
  // Replaced only after the first render has gone to the end. From here on the list doesn't move
  // by itself, as if a smooth scroll were still on its way.
  const scrollTo = vi.spyOn(list(), "scrollTo").mockReturnValue();
  await userEvent.click(screen.getByText("Add"));
  await vi.waitFor(() => expect(scrollTo).toHaveBeenCalledTimes(1));
  list().dispatchEvent(new Event("scrollend"));
  const moved = new Promise((resolve) => list().addEventListener("scroll", resolve, { once: true }));
  // A scroll without a wheel that stops short of the end, at 300 of 600. If it were taken for the
  // user's, the second Add would no longer call scrollTo.
  list().scrollTop += 100;
  await moved;
  await userEvent.click(screen.getByText("Add"));
  await vi.waitFor(() => expect(scrollTo).toHaveBeenCalledTimes(2));
});

test("nobody is taken to the end of what grew before it was followed", async () => {
  const screen = await render(<List disabled />);
  await userEvent.click(screen.getByText("Add"));
  const scrollTo = vi.spyOn(list(), "scrollTo");
  // Following begins here with no change in the count, so growth from before must not set off a
  // scroll.
  await screen.rerender(<List />);
  expect(scrollTo).not.toHaveBeenCalled();
});

test("a list that is shown again is where the user left it", async () => {
  const first = await render(<List storageKey="place" />);
  // The browser tells of one scroll a frame: that to the end comes first.
  await nextFrame();
  await nextFrame();
  scrollByHand(60);
  // Waits until the hook has handled the scroll, since unmounting earlier could lose the place.
  await expect.element(first.getByText("To the end")).toBeVisible();
  await first.unmount();
  await render(<List storageKey="place" />);
  // The stored place wins over the wish to begin at the bottom, and holds as soon as the list is
  // drawn.
  expect(list().scrollTop).toBe(60);
});

const LINE = { height: "auto", contentVisibility: "auto", containIntrinsicHeight: "auto 20px" } as const;

/** Lines that nobody has seen are taken for a third as high as they are. */
function Lines() {
  const { scrollContainerRef, handleStickyScroll } = useStickyScroll({
    scrollDependencies: [],
    storageKey: "lines",
    // A function, because the lines exist only once the component is drawn.
    findLines: () => list().firstElementChild?.children,
  });
  const lines = Array.from({ length: 500 }, (_, index) => index);
  return (
    <div
      ref={scrollContainerRef}
      onScroll={handleStickyScroll}
      data-testid="list"
      style={{ height: 200, overflowY: "auto" }}
    >
      <div>
        {lines.map((line) => (
          <div key={line} style={LINE}>
            <div style={{ height: 60 }}>{line}</div>
          </div>
        ))}
      </div>
    </div>
  );
}

test("who comes back to a long text reads on at the same line, whatever comes on the way there", async () => {
  const first = await render(<Lines />);
  const placeOf = (line: string) =>
    first.getByText(line, { exact: true }).element().getBoundingClientRect().top -
    list().getBoundingClientRect().top;
  await vi.waitFor(() => {
    // Steps shorter than the view of 200 px bring each line on the way into sight, so that it
    // takes its real height.
    scrollByHand(list().scrollTop + 150);
    expect(placeOf("100")).toBeLessThan(0);
  });
  await nextFrame();
  await nextFrame();
  const place = placeOf("100");
  await first.unmount();
  await render(<Lines />);
  await expect.poll(() => Math.round(placeOf("100"))).toBe(Math.round(place));
  // The hook keeps the line's index beside the position, under the storage key with a suffix.
  const storedLine = () => JSON.parse(sessionStorage.getItem("lines-line") ?? "{}").index;
  const line = storedLine();
  // What others wrote meanwhile comes a moment later.
  await nextFrame();
  // Adds 600 px above the line being read. The list has to scroll along by as much, and the stored
  // index has to grow by 30, or the next visit would begin 30 lines too early.
  for (let count = 0; count < 30; count++) {
    const written = document.createElement("div");
    written.style.height = "20px";
    list().firstElementChild?.prepend(written);
  }
  await nextFrame();
  await nextFrame();
  expect(Math.round(placeOf("100"))).toBe(Math.round(place));
  await expect.poll(storedLine).toBe(line + 30);
});

test("a place that the content doesn't reach yet is found once it has grown", async () => {
  sessionStorage.setItem("late", "700");
  const screen = await render(<List storageKey="late" disabled />);
  // The stored 700 lies beyond the end at 200, so the list goes as far as it can. Each Add brings
  // it closer: 600 first, then 700, as the end is at 1000 by then.
  expect(list().scrollTop).toBe(200);
  await userEvent.click(screen.getByText("Add"));
  await vi.waitFor(() => expect(list().scrollTop).toBe(600));
  // The stops on the way are not stored, or the real place would be lost before the content
  // reaches it.
  expect(sessionStorage.getItem("late")).toBe("700");
  await userEvent.click(screen.getByText("Add"));
  await vi.waitFor(() => expect(list().scrollTop).toBe(700));
});

test("who scrolls on the way to a place stays", async () => {
  sessionStorage.setItem("late", "700");
  const screen = await render(<List storageKey="late" disabled />);
  // Takes over from the search for the stored place, which the longer content would otherwise
  // continue.
  scrollByHand(100);
  await userEvent.click(screen.getByText("Add"));
  await nextFrame();
  // Two frames give a late correction the time to show itself before the position is checked.
  await nextFrame();
  expect(list().scrollTop).toBe(100);
});
