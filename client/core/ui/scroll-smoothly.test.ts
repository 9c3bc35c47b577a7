import { afterEach, expect, test } from "vitest";
import { scrollSmoothly } from "./scroll-smoothly";

afterEach(() => document.body.replaceChildren());

/** Lines are three times as high as the browser takes those for that nobody has seen. */
function longList(): HTMLElement {
  const list = document.createElement("div");
  list.style.cssText = "height: 700px; overflow-y: auto";
  for (let index = 0; index < 1000; index++) {
    const line = document.createElement("p");
    line.style.cssText = "margin: 0; content-visibility: auto; contain-intrinsic-height: auto 20px";
    line.innerHTML = '<span style="display: block; height: 60px"></span>';
    list.append(line);
  }
  document.body.append(list);
  return list;
}

const placeOf = (line: Element | undefined) =>
  Math.round(
    (line?.getBoundingClientRect().top ?? 0) - (line?.parentElement?.getBoundingClientRect().top ?? 0),
  );

test("a line far down a long list that nobody has scrolled through comes into view, and one above it too", async () => {
  const lines = longList().children;
  for (const index of [700, 703, 712, 40, 37]) {
    const line = lines[index];
    if (line) scrollSmoothly(line, "start");
    await expect.poll(() => placeOf(line), { timeout: 3000 }).toBe(0);
  }
});

test("of two lines that are asked for at once the last one is shown", async () => {
  const lines = longList().children;
  for (const line of [lines[700], lines[2]]) if (line) scrollSmoothly(line, "start");
  // The way to the first one would have begun by then.
  for (let frame = 0; frame < 10; frame++) await new Promise(requestAnimationFrame);
  await expect.poll(() => placeOf(lines[2])).toBe(0);
});

test("who scrolls on the way to a line stays there", async () => {
  const list = longList();
  const line = list.children[700];
  if (line) scrollSmoothly(line, "start");
  await expect.poll(() => placeOf(line)).toBeLessThan(650);
  list.dispatchEvent(new WheelEvent("wheel"));
  const top = list.scrollTop;
  for (let frame = 0; frame < 30; frame++) await new Promise(requestAnimationFrame);
  expect(Math.abs(list.scrollTop - top)).toBeLessThanOrEqual(1);
});
