/*
 * Runs scrollSmoothly and scrollAtOnce against real layout in a browser and checks where a line or
 * a word comes to stand. Each test builds its own list of 1000 lines, in which a line counts as
 * 20px until it is drawn with its 60px, so distances measured at the start turn out wrong on the
 * way. Places are counted from the list's upper edge and polled, because the scrolling goes on
 * over many frames. In the 700px list a centered line stands at (700 - 60) / 2 = 320.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { scrollAtOnce, scrollSmoothly } from "./scroll-smoothly";

afterEach(() => document.body.replaceChildren());

/** Lines are three times as high as the browser takes those for that nobody has seen. */
function longList(): HTMLElement {
  const list = document.createElement("div");
  list.style.cssText = "height: 700px; overflow-y: auto";
  for (let index = 0; index < 1000; index++) {
    const line = document.createElement("p");
    // With `auto` the browser remembers the height a line had when it was drawn, so only lines
    // that were never seen count as 20px.
    line.style.cssText = "margin: 0; content-visibility: auto; contain-intrinsic-height: auto 20px";
    line.innerHTML = '<span style="display: block; height: 60px"></span>';
    list.append(line);
  }
  document.body.append(list);
  return list;
}

async function frames(count: number): Promise<void> {
  for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame);
}

function picture(): HTMLElement {
  const element = document.createElement("div");
  element.style.height = "400px";
  return element;
}

const placeOf = (line: Element | undefined) =>
  Math.round(
    (line?.getBoundingClientRect().top ?? 0) - (line?.parentElement?.getBoundingClientRect().top ?? 0),
  );

test("a line far down a long list that nobody has scrolled through comes into view, and one above it too", async () => {
  const lines = longList().children;
  // Far and near ways take turns: 700 and 40 are more than two screens off and are jumped to,
  // while 703, 712 and 37 are at most nine lines away and glided to.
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
  await frames(10);
  await expect.poll(() => placeOf(lines[2])).toBe(0);
});

test("who scrolls on the way to a line stays there", async () => {
  const list = longList();
  const line = list.children[700];
  if (line) scrollSmoothly(line, "start");
  // The jump leaves the line one screen, 700px, below the edge, so less than 650 means that the
  // glide is under way.
  await expect.poll(() => placeOf(line)).toBeLessThan(650);
  // An event made by a script scrolls nothing itself: it only reaches the listener that ends the
  // way.
  list.dispatchEvent(new WheelEvent("wheel"));
  const top = list.scrollTop;
  await frames(30);
  expect(Math.abs(list.scrollTop - top)).toBeLessThanOrEqual(1);
});

test("a word far down a long block that only scrolls sideways comes into view", async () => {
  const list = longList();
  const block = list.children[700] as HTMLElement;
  // `auto hidden` makes the block a scroll container of its own, so the word needs the block
  // scrolled sideways and the list scrolled down.
  block.innerHTML = `<pre style="margin: 0; overflow: auto hidden">${"line\n".repeat(200)}${" ".repeat(500)}word${"\nline".repeat(200)}</pre>`;
  const word = new Range();
  const text = block.firstChild?.firstChild as Text;
  word.setStart(text, text.data.indexOf("word"));
  word.setEnd(text, text.data.indexOf("word") + 4);
  scrollSmoothly(() => word, "center");
  const isShown = () => {
    const { left, top, right, bottom } = word.getBoundingClientRect();
    const view = list.getBoundingClientRect();
    // 300px kept free above and below leave the middle 100px of the 700px view for the word.
    return left >= view.left && right <= view.right && top >= view.top + 300 && bottom <= view.bottom - 300;
  };
  await expect.poll(isShown, { timeout: 3000 }).toBe(true);
});

test.each([scrollSmoothly, scrollAtOnce])(
  "%o keeps a line in view when pictures above it come late",
  async (lead) => {
    const list = longList();
    const line = list.children[700];
    if (line) lead(line, "center");
    await expect.poll(() => placeOf(line), { timeout: 3000 }).toBe(320);
    // Without a correction, three pictures of 400px would push the line from 320 to 1520.
    for (const index of [699, 698, 696]) {
      list.children[index]?.append(picture());
      await frames(1);
    }
    await expect.poll(() => placeOf(line)).toBe(320);

    // Once the page has led elsewhere, that is what somebody reads.
    await frames(10);
    // No wheel or key comes with this, so only the scroll listener can notice it: nothing has
    // grown, yet the list has moved by 200px.
    list.scrollBy({ top: -200 });
    await frames(2);
    list.children[699]?.append(picture());
    // 320, plus the 200 scrolled back, plus the 400 of a picture that is no longer made up for.
    await expect.poll(() => placeOf(line)).toBe(920);
  },
);

test("a line above which somebody goes on writing comes to rest", async () => {
  const list = longList();
  const line = list.children[20];
  const writing = setInterval(() => {
    const written = document.createElement("p");
    written.style.cssText = "margin: 0; height: 30px";
    line?.before(written);
  }, 50);
  onTestFinished(() => clearInterval(writing));
  if (line) scrollSmoothly(line, "start");
  await expect.poll(() => list.scrollTop, { timeout: 3000 }).toBeGreaterThan(900);
  // Longer than two glides take.
  await frames(120);
  // A single frame in which the line stands elsewhere adds a second place to the set.
  const places = new Set<number>();
  for (let frame = 0; frame < 30; frame++) {
    await frames(1);
    // After what follows the layout in each frame.
    await new Promise((resolve) => setTimeout(resolve));
    places.add(placeOf(line));
  }
  expect([...places]).toEqual([0]);
});

test("a line of a page that is short before its pictures come stays in view", async () => {
  const list = longList();
  // Five lines are 300px high in a view of 700px, so there is nothing to scroll until the pictures
  // make it 1500px.
  while (list.children.length > 5) list.lastElementChild?.remove();
  const line = list.lastElementChild;
  if (line) scrollAtOnce(line, "center");
  await frames(10);
  for (const index of [0, 1, 2]) list.children[index]?.append(picture());
  await expect.poll(() => list.scrollTop).toBeGreaterThan(0);
  expect(placeOf(line ?? undefined)).toBeLessThan(list.clientHeight);
});

test("a word for which only its block scrolls sideways is kept in view, too", async () => {
  const list = longList();
  const block = document.createElement("pre");
  block.style.cssText = "margin: 0; overflow: auto hidden";
  block.innerHTML = `${" ".repeat(500)}<b>word</b>`;
  list.children[700]?.replaceWith(block);
  const word = block.querySelector("b");
  const place = () => Math.round(word?.getBoundingClientRect().top ?? 0);
  if (word) scrollAtOnce(word, "center");
  await frames(10);
  // The list stays where it is, so the next way to the word leads sideways only.
  block.scrollLeft = 0;
  await frames(10);

  const before = place();
  // Listens before the way begins, and on the block itself, because the `scrollend` of an element
  // doesn't bubble.
  const arrival = new Promise((resolve) => block.addEventListener("scrollend", resolve));
  if (word) scrollSmoothly(word, "center");
  await arrival;
  await frames(3);
  list.children[699]?.append(picture());
  await frames(3);
  expect(place()).toBe(before);
});

test("whoever is led elsewhere just when something grows above stays there", async () => {
  const list = longList();
  const line = list.children[700];
  if (line) scrollAtOnce(line, "center");
  await frames(10);
  list.children[699]?.append(picture());
  // Both happen before the observer hears of the growth. The list moved by -200 while 400px grew,
  // which lies outside the 0 to 400 that the browser's own correction may take, so the line is let
  // go.
  list.scrollBy({ top: -200 });
  await frames(10);
  expect(placeOf(line)).toBe(320 + 200 + 400);
});
