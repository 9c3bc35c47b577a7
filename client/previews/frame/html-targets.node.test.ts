/*
 * Checks the plain functions behind annotations and zoom without a frame. Answers as a page might
 * give them are made into targets, and the targets are then placed on a document to see where the
 * mark and its picture would lie. The shared fixtures describe one page drawn at half size, from
 * which the expected numbers follow.
 */
import { describe, expect, it } from "vitest";
import { effectiveZoom, zoomByWheel } from "./document-zoom";
import { readDocumentState } from "./frame-answers";
import { elementTarget, type HtmlTarget, pictureRect, regionTarget, targetSelection } from "./html-targets";

const viewportSize = { width: 800, height: 600 };
const point = { x: 10, y: 20 };
const rect = { x: 5, y: 10, width: 100, height: 50 };
/**
 * Page 2 measures 600 by 800 and is drawn as 300 by 400, so lengths on it are halved and then
 * moved by (50, 100).
 */
const document = {
  currentPage: 2,
  pageCount: 3,
  naturalPageWidth: 600,
  zoom: 0.5,
  pages: [{ pageNumber: 2, rect: { x: 50, y: 100, width: 300, height: 400 } }],
};
const onSecondPage = {
  documentPageNumber: 2,
  documentPageCount: 3,
  documentPageSize: { width: 600, height: 800 },
  documentPagePoint: { x: 60, y: 80 },
};

describe("annotated spots", () => {
  // Name, target, expected mark, expected picture. Targets without a page number keep their
  // viewport place although a document is given. The point (60, 80) becomes (30, 40) and lands at
  // (80, 140); the region's corner (5, 10) becomes (2.5, 5) and lands at (52.5, 105).
  const cases: [string, HtmlTarget, object, object | undefined][] = [
    [
      "an element's box",
      elementTarget({ viewportSize, point, element: { rect, selector: "h1" } }),
      { kind: "region", rect },
      rect,
    ],
    [
      "a point where the element has no box",
      elementTarget({ viewportSize, point, element: {} }),
      { kind: "point", point },
      undefined,
    ],
    ["a drawn region", regionTarget({ viewportSize }, rect), { kind: "region", rect }, rect],
    [
      "a point that moves with its page",
      elementTarget({ viewportSize, point, element: {}, ...onSecondPage }),
      { kind: "point", point: { x: 80, y: 140 } },
      undefined,
    ],
    [
      "a region that moves with its page",
      regionTarget({ viewportSize, ...onSecondPage, documentPageRect: rect }, rect),
      { kind: "region", rect: { x: 52.5, y: 105, width: 50, height: 25 } },
      { x: 52.5, y: 105, width: 50, height: 25 },
    ],
  ];
  it.each(cases)("are %s", (_, target, selection, picture) => {
    expect(targetSelection(target, document)).toEqual(selection);
    expect(pictureRect(target, document)).toEqual(picture);
  });

  it.each([
    undefined,
    { viewportSize, point },
    { viewportSize, point: { x: "1", y: 2 }, element: {} },
    { viewportSize: { width: Number.NaN, height: 1 }, point, element: {} },
    { viewportSize, point, element: { text: "x".repeat(100_000) } },
    { viewportSize, point, element: { count: 1n } },
  ])("aren't taken from a page that tells nonsense (%#)", (answer) => {
    // No message is named, because the bigint fails inside `JSON.stringify` with an error of its
    // own. The long text is over the limit of 20,000 characters.
    expect(() => elementTarget(answer)).toThrow();
  });
});

it.each([
  [document, true],
  [{ ...document, zoom: Number.NaN }, false],
  [{ ...document, zoom: Number.POSITIVE_INFINITY }, false],
  [{ ...document, naturalPageWidth: 0 }, false],
  [{ ...document, pageCount: undefined }, false],
  [{ ...document, pages: [{ pageNumber: 1 }] }, false],
])("takes only a document's real figures (%#)", (answer, isTaken) => {
  // One page without a box is enough to refuse the whole state.
  expect(readDocumentState(answer) !== undefined).toBe(isTaken);
});

it("fits a page between its margins, and zooms by the wheel within limits", () => {
  expect(effectiveZoom({ mode: "fit" }, document, 632)).toBe(1);
  // With no width known yet the document keeps its own zoom; with no document, below, it is 1.
  expect(effectiveZoom({ mode: "fit" }, document, undefined)).toBe(0.5);
  expect(effectiveZoom({ mode: "fit" }, undefined, 632)).toBe(1);
  expect(effectiveZoom({ mode: "manual", factor: 9 }, document, 632)).toBe(8);
  // The zoom shrinks by e for each 100 of wheel: 1/e is about 0.368. Turned back by 1000 it would
  // be e to the 10th, so the limit of 8 holds.
  expect(zoomByWheel(1, 100)).toBeCloseTo(0.368);
  expect(zoomByWheel(1, -1000)).toBe(8);
});
