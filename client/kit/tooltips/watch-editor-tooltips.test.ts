/*
 * Drives the tooltip watch with fake timers and hand-made pointer events on three links, and reads
 * the outcome from the calls to a mocked show callback. Each test starts with a fresh page and a
 * fresh watch. The watch listens on the document, so it has to be ended after each test or it
 * would go on reporting to the same mock.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type EditorTooltip, type EditorTooltipWatch, watchEditorTooltips } from "./watch-editor-tooltips";

const shown = vi.fn<(tooltip: EditorTooltip | null) => void>();
/**
 * Undefined both when nothing was reported yet and when the last report was null.
 */
const shownText = () => shown.mock.lastCall?.[0]?.text;
let watch: EditorTooltipWatch;

beforeEach(() => {
  // The clock starts far from zero because the watch begins with closedAt at 0. Near zero, the
  // first tooltip would look like one that follows another and would open without waiting.
  vi.useFakeTimers({ now: 1_000_000 });
  document.body.innerHTML = `
    <a data-editor-tooltip="Ana" data-editor-tooltip-side="left"><b>A</b></a>
    <a data-editor-tooltip="Ben" data-editor-tooltip-side="sideways">B</a>
    <a data-editor-tooltip="">C</a>`;
  watch = watchEditorTooltips(shown);
});
afterEach(() => {
  watch.end();
  shown.mockReset();
  vi.useRealTimers();
});

/**
 * These events don't bubble, so they reach the watch through its capturing listeners. Aimed at the
 * inner b, they also show that the link around it is found.
 */
const move = (kind: "enter" | "leave", selector: string) =>
  document.querySelector(selector)?.dispatchEvent(new PointerEvent(`pointer${kind}`));

test("the first tooltip waits, the next one doesn't", () => {
  move("enter", "b");
  vi.advanceTimersByTime(499);
  expect(shown).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(shown).toHaveBeenLastCalledWith(
    expect.objectContaining({ text: "Ana", side: "left", align: "center" }),
  );

  move("leave", "b");
  vi.advanceTimersByTime(100);
  expect(shown).toHaveBeenLastCalledWith(null);

  // The first tooltip closed 299 ms ago, which is still within the timeout, so Ben's opens at
  // once. Its side "sideways" is unknown and falls back to top.
  vi.advanceTimersByTime(299);
  move("enter", "a:nth-of-type(2)");
  expect(shown).toHaveBeenLastCalledWith(expect.objectContaining({ text: "Ben", side: "top" }));
});

test("a press ends the tooltip, and it doesn't come back by itself", () => {
  // At 200 ms the press cancels a tooltip that is still waiting; at 500 ms it closes one that is
  // open.
  for (const waitedMs of [200, 500]) {
    move("enter", "b");
    vi.advanceTimersByTime(waitedMs);
    document.querySelector("b")?.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
    vi.advanceTimersByTime(2000);
    expect(shownText()).toBeUndefined();
  }
});

test("passing over an element shows nothing, and neither does an empty text", () => {
  move("enter", "b");
  vi.advanceTimersByTime(200);
  move("leave", "b");
  move("enter", "a:nth-of-type(3)");
  vi.advanceTimersByTime(2000);
  expect(shown).not.toHaveBeenCalled();
});

test("the tooltip stays while the pointer is on its text, and goes with its element", () => {
  move("enter", "b");
  vi.advanceTimersByTime(500);
  move("leave", "b");
  // One millisecond before the 100 ms of the hide delay are over, keep cancels the timer.
  vi.advanceTimersByTime(99);
  watch.keep();
  vi.advanceTimersByTime(2000);
  expect(shownText()).toBe("Ana");

  document.querySelector("a")?.remove();
  // The removed link sends no leave event. Entering the body, which has no tooltip text, is what
  // makes the watch notice that its element is gone.
  move("enter", "body");
  expect(shown).toHaveBeenLastCalledWith(null);
});
