/*
 * Covers a page that leaves a screenshot request unanswered until it gets another message. The
 * fake session holds the answer back and gives it on the first `tell`, and fake timers let the
 * waiting pass at once.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import type { OpenedPage } from "./browser";
import { ChromiumPage, type PageSurroundings } from "./chromium-page";

test("a page that stands still gives its picture once it is asked again", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let draw = (_picture: { data: string }) => {};
  const drawing = new Promise((resolve) => {
    draw = resolve;
  });
  // Other methods answer at once with an empty object, which is enough for `attach` to finish.
  const session = {
    on() {},
    send: async (method: string) => (method === "Page.captureScreenshot" ? drawing : {}),
    tell: vi.fn(() => draw({ data: btoa("picture") })),
  };
  const surroundings = {
    wire: { outName: "out" },
    schemes: new Map(),
    headerRewrites: [],
    accelerators: () => [],
    displayScale: () => 1,
  };
  const page = new ChromiumPage(1, [], surroundings as unknown as PageSurroundings);
  await page.attach({ session, start: async () => undefined } as unknown as OpenedPage);

  // Not awaited yet: the picture can't come before the clock is moved on.
  const picture = page.capture();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(new TextDecoder().decode(await picture)).toBe("picture");
  expect(session.tell).toHaveBeenCalledOnce();
});
