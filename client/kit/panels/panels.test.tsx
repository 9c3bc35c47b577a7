/*
 * Browser tests for the drawer, the fading list, the scroll and highlight hooks, and the time zone
 * picker. The hooks are exercised through small components that write their result into an output
 * element, where the tests read it back. Layout is real here, so sizes are chosen to fit or
 * overflow on purpose, and results that depend on effects, frames or animations are polled for
 * instead of read at once.
 */
import { useRef, useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { timezoneOption } from "@/client/kit/pickers/timezone-option";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import { Drawer, DrawerContent, DrawerTitle, DrawerTrigger } from "./drawer";
import { FadeScroll } from "./fade-scroll";
import { useHighlightOnChange } from "./use-highlight-on-change";
import { useScrollOverflow } from "./use-scroll-overflow";

// The highlight test replaces the timeouts; without this they would stay faked for the tests after
// it, even when that test fails halfway.
afterEach(() => {
  vi.useRealTimers();
});

test("a drawer from the bottom of a narrow window is closed by its handle, otherwise by a button", async () => {
  await page.viewport(1000, 600);
  const screen = await render(
    <Drawer>
      <DrawerTrigger>Open</DrawerTrigger>
      <DrawerContent>
        <DrawerTitle>Notes</DrawerTitle>
      </DrawerContent>
    </Drawer>,
  );
  await userEvent.click(screen.getByRole("button", { name: "Open" }));
  const drawer = page.getByRole("dialog", { name: "Notes" });
  const close = drawer.getByRole("button", { name: "Close" });
  // Queried anew on each call, so that a handle drawn again after a resize is found too.
  const handle = () => document.querySelector("[data-slot=drawer-handle]") as HTMLElement;
  await expect.element(close).toBeVisible();
  // At 1000 pixels the handle takes no height and the button closes the drawer; at 500 the two
  // swap roles while the drawer stays open.
  expect(handle().offsetHeight).toBe(0);
  await page.viewport(500, 600);
  await expect.poll(() => handle().offsetHeight).toBe(4);
  await expect.element(close).not.toBeInTheDocument();
  await page.viewport(1000, 600);
  // The locator searches the page again when it is used, so it finds the button that came back
  // with the wide window.
  await userEvent.click(close);
  await expect.element(drawer).not.toBeInTheDocument();
});

test("a scrolling list fades towards what is out of sight", async () => {
  // The list is 100 pixels high: content of 50 fits, while content of 300 leaves 200 to scroll.
  const view = (height: number, props = {}) => (
    <FadeScroll data-testid="list" style={{ height: 100 }} {...props}>
      <div style={{ height }} />
    </FadeScroll>
  );
  const screen = await render(view(50));
  const list = screen.getByTestId("list").element();
  // Reduces the class list to the fades that are fully on, in the order they stand there; no match
  // gives "none", so that an absent fade can be compared as well.
  const fades = () => list.className.match(/(top|bottom)-intensity-100/g)?.join(" ") ?? "none";
  await expect.poll(fades).toBe("none");
  await screen.rerender(view(300));
  await expect.poll(fades).toBe("bottom-intensity-100");
  // Halfway down there is content out of sight at both ends, so both fades are on.
  list.scrollTop = 100;
  await expect.poll(fades).toBe("top-intensity-100 bottom-intensity-100");
  await screen.rerender(view(300, { disableEndFade: true }));
  await expect.poll(fades).toBe("top-intensity-100");
});

/**
 * Shows the names of the set "can" flags as text. The box sits inside a child that keeps its own
 * state, so the reference is filled and the content grows without this component rendering again;
 * the hook has to notice both by itself.
 */
function Overflow() {
  const box = useRef<HTMLDivElement>(null);
  const state = useScrollOverflow(box);
  return (
    <>
      <output>
        {Object.entries(state)
          .filter(([flag, isSet]) => isSet && flag.startsWith("can"))
          .map(([flag]) => flag)
          .join(" ")}
      </output>
      <Late>
        {(size) => (
          <div ref={box} data-testid="box" style={{ width: 100, height: 100, overflow: "auto" }}>
            <div style={{ width: size, height: size }} />
          </div>
        )}
      </Late>
    </>
  );
}

/** Draws its content after a click and lets it grow with the next, without its parent. */
function Late({ children }: { readonly children: (size: number) => React.ReactNode }) {
  // The first click shows the content at 50, which fits the box of 100; the second drops that size
  // and leaves 300, which overflows both ways.
  const [sizes, setSizes] = useState([50, 300]);
  const [isShown, setIsShown] = useState(false);
  return (
    <>
      <button type="button" onClick={() => (isShown ? setSizes(sizes.slice(1)) : setIsShown(true))}>
        Next
      </button>
      {isShown && children(sizes[0] ?? 0)}
    </>
  );
}

test("a page knows what can be scrolled to, also when the content comes and grows later", async () => {
  const screen = await render(<Overflow />);
  const next = screen.getByRole("button", { name: "Next" });
  const directions = screen.getByRole("status");
  await userEvent.click(next);
  // Content that fits sets none of the flags, so the text must be empty; a plain empty string
  // would not say that as strictly as the pattern.
  await expect.element(directions).toHaveTextContent(/^$/);
  await userEvent.click(next);
  await expect.element(directions).toHaveTextContent("canScrollDown canScrollRight");
  const box = screen.getByTestId("box").element();
  // The browser cuts both offsets down to the furthest possible, so asking for the full size lands
  // in the bottom right corner.
  box.scrollTo(box.scrollWidth, box.scrollHeight);
  await expect.element(directions).toHaveTextContent("canScrollUp canScrollLeft");
});

function Marked({ value }: { readonly value: string | undefined }) {
  return <output className={useHighlightOnChange(value)}>{value}</output>;
}

test("a changed value is marked for three seconds from its last change", async () => {
  // Only the timeouts are faked. The hook puts its class on in an animation frame, which has to
  // keep running for real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const screen = await render(<Marked value={undefined} />);
  const mark = () => screen.getByRole("status").element().className;
  await screen.rerender(<Marked value="first" />);
  // Going from undefined to a first value doesn't count as a change, so no timer may be waiting.
  expect(vi.getTimerCount()).toBe(0);
  await screen.rerender(<Marked value="second" />);
  await expect.poll(mark).toBe("animate-highlight");
  vi.advanceTimersByTime(2000);
  // This change comes 2000 ms into the 3000 and must start the time over. The mark still being
  // there 2999 ms later, 4999 after the first change, shows that the old timer was cancelled; one
  // more millisecond ends it.
  await screen.rerender(<Marked value="third" />);
  vi.advanceTimersByTime(2999);
  await expect.poll(mark).toBe("animate-highlight");
  vi.advanceTimersByTime(1);
  await expect.poll(mark).toBe("");
});

// Offsets are in hours, so 05:45 becomes 5.75. A zone that isn't known keeps its identifier as
// label and city, with an offset of 0.
test.each([
  ["Asia/Kathmandu", "Kathmandu, Nepal Time (GMT+05:45)", 5.75, "Kathmandu"],
  ["America/New_York", "New York, ET (GMT-05:00)", -5, "New York"],
  ["Mars/Olympus_Mons", "Mars/Olympus_Mons", 0, "Mars/Olympus_Mons"],
])("the time zone %s is offered as %s", (value, label, offset, city) => {
  expect(timezoneOption(value)).toEqual({ value, label, offset, city });
});

test("a time zone is found by its city, and choosing the same one again keeps it", async () => {
  const onChange = vi.fn();
  const screen = await render(<TimezoneSelect id="zone" value={null} onChange={onChange} />);
  const select = screen.getByRole("combobox").first();
  await expect.element(select).toHaveTextContent("UTC, GMT+0 (GMT+00:00)");
  await userEvent.click(select);
  const options = page.getByRole("option");
  // Described beside the page, which takes a busy machine long.
  await expect.poll(() => options.all().length, { timeout: 20_000 }).toBeGreaterThan(1);
  await userEvent.fill(page.getByPlaceholder("Search timezones..."), "sao paulo");
  await expect.poll(() => options.all().length).toBe(2);
  await expect.element(options.first()).toHaveTextContent(/^Sao Paulo, .+ \(GMT-03:00\)$/);
  // The second option left by the search stands for the zone already in effect, so choosing it
  // must not report a change.
  await userEvent.click(options.nth(1));
  expect(onChange).not.toHaveBeenCalled();
  await userEvent.click(select);
  await userEvent.fill(page.getByPlaceholder("Search timezones..."), "kolkata");
  await userEvent.keyboard("{Enter}");
  // Counts the calls of the whole test, so it also proves that the earlier choice stayed silent.
  expect(onChange).toHaveBeenCalledExactlyOnceWith("Asia/Kolkata");
}, 30_000);
