/*
 * Renders whole slides onto a real canvas and checks the colours of its pixels. The draw helper
 * makes the deck as large as the canvas at a pixel ratio of 1, so positions in the elements are
 * pixel positions in the result. Each test then looks at single points, or at the box around all
 * that isn't white. The tests need a browser's canvas, image decoding and Path2D.
 */
import { expect, test, vi } from "vitest";
import type { SlideElement, SlideFill, SlideShape } from "../package/slide-model";
import { renderSlideToCanvas } from "./render-slide";

/**
 * Written in lower case with six digits, as colorAt returns them, because the tests compare
 * strings.
 */
const RED = "#ff0000";
const BLUE = "#0000ff";
const WHITE = "#ffffff";

const solid = (color: string): SlideFill => ({ type: "solid", color });

function shape(x: number, y: number, width: number, height: number, more: Partial<SlideShape>): SlideShape {
  return {
    type: "shape",
    bounds: { x, y, width, height },
    geometry: "rect",
    rotation: 0,
    paragraphs: [],
    verticalAnchor: "top",
    insets: { left: 0, top: 0, right: 0, bottom: 0 },
    ...more,
  };
}

/** Draws a slide 200 by 100 pixels, one for each unit, and tells its colours. */
async function draw(
  elements: readonly SlideElement[],
  background = solid(WHITE),
  isCancelled?: () => boolean,
) {
  const slide = { path: "ppt/slides/slide1.xml", background, elements };
  const canvas = document.createElement("canvas");
  await renderSlideToCanvas(
    canvas,
    { width: 200, height: 100, slides: [slide] },
    slide,
    200,
    100,
    1,
    isCancelled,
  );
  // The pixels are read once, after the drawing has ended, so later questions about colours don't
  // touch the canvas.
  const { data, width } = canvas.getContext("2d")?.getImageData(0, 0, 200, 100) ?? new ImageData(200, 100);
  // Each pixel takes four bytes, row after row. The pixel (1, 1) starts at (200 + 1) * 4 = 804,
  // and its alpha in the fourth byte is left out. A pixel that was never painted therefore reads
  // as black, not white.
  const colorAt = (x: number, y: number) =>
    `#${[...data.slice((y * width + x) * 4, (y * width + x) * 4 + 3)].map((value) => value.toString(16).padStart(2, "0")).join("")}`;
  const pixels = Array.from({ length: 200 * 100 }, (_, index) => ({
    x: index % 200,
    y: Math.floor(index / 200),
  }));
  /** The box around everything that isn't white. */
  const drawnBox = () => {
    // The sides are the outermost painted pixels themselves, so a shape from 50 to 150 has its
    // right side at 149.
    const drawn = pixels.filter(({ x, y }) => colorAt(x, y) !== WHITE);
    const [xs, ys] = [drawn.map(({ x }) => x), drawn.map(({ y }) => y)];
    return drawn.length === 0
      ? undefined
      : { left: Math.min(...xs), right: Math.max(...xs), top: Math.min(...ys), bottom: Math.max(...ys) };
  };
  return { canvas, colorAt, drawnBox };
}

/**
 * 20 by 10 pixels, with the left half red and the right half blue, so a colour tells which part of
 * the picture was drawn.
 */
function picture(): Promise<Blob> {
  const canvas = new OffscreenCanvas(20, 10);
  const context = canvas.getContext("2d");
  for (const [index, color] of [RED, BLUE].entries()) {
    if (!context) continue;
    context.fillStyle = color;
    context.fillRect(index * 10, 0, 10, 10);
  }
  return canvas.convertToBlob();
}

test("a picture that can't be read leaves its place marked and the rest of the slide drawn", async () => {
  // Keeps the expected errors out of the test's output and collects them for the count below.
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  const { colorAt } = await draw([
    { type: "picture", bounds: { x: 0, y: 0, width: 50, height: 50 }, blob: new Blob(["no picture"]) },
    shape(100, 0, 50, 50, { fill: { type: "image", blob: new Blob(["nor this"]) } }),
    shape(150, 50, 50, 50, { fill: solid(BLUE) }),
  ]);
  // The first two fail in different places, one in drawPicture and one in fillWithImage. The point
  // (10, 25) lies off the placeholder's cross, whose lines meet at (25, 25). The third shape shows
  // that drawing went on.
  expect([colorAt(10, 25), colorAt(125, 25), colorAt(175, 75)]).toEqual(["#f1f2f4", "#f1f2f4", BLUE]);
  expect(report.mock.calls.map(([message]) => message)).toEqual([
    "Failed to render PPTX preview",
    "Failed to render PPTX preview",
  ]);
});

test("pictures are cropped into their place, and fill outlines and backgrounds", async () => {
  const blob = await picture();
  const { colorAt } = await draw(
    [
      // Only the right half, which is blue, is left.
      {
        type: "picture",
        bounds: { x: 0, y: 0, width: 50, height: 50 },
        blob,
        sourceRect: { left: 0.5, top: 0, right: 0, bottom: 0 },
      },
      shape(0, 50, 60, 50, { geometry: "ellipse", fill: { type: "image", blob } }),
    ],
    { type: "image", blob },
  );
  expect(colorAt(25, 25)).toBe(BLUE);
  // The fill is stretched over the box of the ellipse, 60 wide, so red turns to blue at x 30. In
  // the background the same picture turns at x 100.
  expect([colorAt(15, 75), colorAt(45, 75)]).toEqual([RED, BLUE]);
  // Outside of the ellipse the background shows.
  expect([colorAt(58, 52), colorAt(190, 75)]).toEqual([RED, BLUE]);
});

test("shapes turn about their middle, and gradients run in their direction", async () => {
  // A shape of 40 by 100 around (100, 50) becomes 100 by 40 after a quarter turn: 50 to 149 across
  // and 30 to 69 down.
  const turned = await draw([shape(80, 0, 40, 100, { fill: solid(RED), rotation: Math.PI / 2 })]);
  expect(turned.drawnBox()).toEqual({ left: 50, right: 149, top: 30, bottom: 69 });

  const stops = [
    { position: 0, color: RED },
    { position: 1, color: BLUE },
  ];
  const fading = await draw([
    shape(0, 0, 200, 100, { fill: { type: "gradient", kind: "linear", angle: 45, stops } }),
  ]);
  // The first two digits of the colour, from 0 to 255. It falls as the gradient runs from red to
  // blue.
  const red = (x: number, y: number) => Number.parseInt(fading.colorAt(x, y).slice(1, 3), 16);
  // At 45 degrees the gradient's ends fall on two opposite corners, and the colour depends on x +
  // y alone. The two points compared below both add up to 150.
  expect(red(0, 0)).toBeGreaterThan(250);
  expect(red(199, 99)).toBeLessThan(5);
  // Along the line across the gradient's direction nothing changes.
  expect(Math.abs(red(60, 90) - red(140, 10))).toBeLessThan(4);
});

test("a line thinner than a pixel can still be seen", async () => {
  // At y 50.5 the line runs through the middle of pixel row 50, so a line widened to one pixel
  // fills that row and no other.
  const line = {
    type: "connector",
    start: { x: 0, y: 50.5 },
    end: { x: 200, y: 50.5 },
    color: RED,
    width: 0.1,
    dash: [],
    headEnd: "none",
    tailEnd: "none",
  } as const;
  const { drawnBox, colorAt } = await draw([line]);
  expect(drawnBox()).toEqual({ left: 0, right: 199, top: 50, bottom: 50 });
  expect(colorAt(100, 50)).toBe(RED);
});

test("a text too long for its cell stays out of the row above", async () => {
  const cell = { isBold: false, alignment: "left", gridSpan: 1, rowSpan: 1, merged: false } as const;
  const { colorAt } = await draw([
    {
      type: "table",
      bounds: { x: 0, y: 0, width: 100, height: 100 },
      columnWidths: [100],
      rows: [
        { height: 50, cells: [{ ...cell, text: "" }] },
        { height: 50, cells: [{ ...cell, text: "many words ".repeat(40) }] },
      ],
    },
  ]);
  // Leaves out a few pixels at the edges of the cells, so the check looks at their inside. The
  // bottom row is not included.
  const isEmpty = (top: number, bottom: number) =>
    Array.from({ length: 90 }, (_, x) => x + 5).every((x) =>
      Array.from({ length: bottom - top }, (_, y) => y + top).every((y) => colorAt(x, y) === WHITE),
    );
  expect(isEmpty(5, 45)).toBe(true);
  // Shows that the text was drawn at all. Without this the check above would also pass for a table
  // that stayed empty.
  expect(isEmpty(55, 95)).toBe(false);
});

test("the names beside lying bars stay within their chart", async () => {
  const { drawnBox } = await draw([
    {
      type: "chart",
      bounds: { x: 80, y: 0, width: 120, height: 100 },
      chartType: "bar",
      categories: ["Northern harbour", "South"],
      series: [{ name: "Guests", values: [2, 1] }],
    },
  ]);
  // The chart starts at x 80, and the long name stands to the left of the bars, where it could run
  // out.
  expect(drawnBox()?.left).toBeGreaterThanOrEqual(80);
});

test("a pie has its categories beside it, and none without values", async () => {
  const pie = (values: number[]) =>
    draw([
      {
        type: "chart",
        bounds: { x: 0, y: 0, width: 200, height: 100 },
        chartType: "pie",
        categories: ["North", "South"],
        series: [{ name: "Guests", values }],
      },
    ]);
  // Neither 0 nor -3 can have a slice, and then the names are left out as well.
  expect((await pie([0, -3])).drawnBox()).toBeUndefined();
  // Equal values split the pie from top to bottom, the first on the right and the second on the
  // left.
  const { colorAt } = await pie([1, 1]);
  // From the top clockwise, in the order of the values.
  expect([colorAt(70, 50), colorAt(30, 50)]).toEqual(["#4472c4", "#ed7d31"]);
});

test("a slide that nobody waits for any more is not drawn to its end", async () => {
  let isCancelled = false;
  const blob = await picture();
  const drawing = draw(
    [
      { type: "picture", bounds: { x: 0, y: 0, width: 50, height: 50 }, blob },
      shape(100, 0, 50, 50, { fill: solid(RED) }),
    ],
    solid(WHITE),
    () => isCancelled,
  );
  // Lets the rendering get under way before it is cancelled. Cancelled from the start, it would
  // leave the canvas unpainted, which reads as black, and the box would not be undefined.
  await Promise.resolve();
  isCancelled = true;
  expect((await drawing).drawnBox()).toBeUndefined();
});
