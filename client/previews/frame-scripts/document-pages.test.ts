/*
 * Checks in a real layout how pages are fitted, zoomed, turned and measured. Before each test a
 * view with five sheets of 400 by 600 pixels is built and the window scrolled to the top, since
 * scroll position outlives a test. The expected positions hold only once the pages have been
 * started, which takes the natural width and fits the pages to the frame.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { DocumentPages } from "./document-pages";

const PAGE = { width: 400, height: 600 };

let view: HTMLElement;
const tell = vi.fn();

beforeEach(() => {
  view = document.createElement("main");
  const sheets = document.createElement("div");
  view.style.padding = "16px";
  for (let page = 0; page < 5; page += 1) {
    const sheet = document.createElement("section");
    Object.assign(sheet.style, { width: `${PAGE.width}px`, height: `${PAGE.height}px` });
    sheets.append(sheet);
  }
  view.append(sheets);
  document.body.replaceChildren(view);
  scrollTo(0, 0);
});
afterEach(() => view.remove());

function open(): DocumentPages {
  const pages = new DocumentPages(view, view.firstElementChild as HTMLElement, tell);
  pages.start();
  return pages;
}

test("Pages begin as wide as the frame, and every zoom has its limits", () => {
  const pages = open();
  expect(pages.state().pages?.[0]?.rect.width).toBeCloseTo(innerWidth - 32, 0);
  expect(pages.zoomTo(1).pages?.[0]?.rect).toMatchObject(PAGE);
  expect(pages.zoomTo(100).zoom).toBe(8);
  // NaN isn't above 0, so the call changes nothing and the 8 from the line before remains.
  expect(pages.zoomTo(Number.NaN).zoom).toBe(8);
  // Whoever fits the pages by this width would never end if it changed with the zoom.
  expect(pages.state().naturalPageWidth).toBe(PAGE.width);
});

test("The page that was asked for is the current one, even where a smaller one ends the document", () => {
  const pages = open();
  pages.zoomTo(0.25);
  // At 0.25 a sheet is only 150 pixels high, so the last ones may not reach the top. Page 4 after
  // 5 can leave the scroll position unchanged, and only the remembered turn tells them apart.
  for (const page of [2, 3, 5, 4]) expect(pages.turnTo(page).currentPage).toBe(page);
  expect(pages.turnTo(99).currentPage).toBe(5);
});

test("What is read stays in view while the document is zoomed", () => {
  const pages = open();
  pages.zoomTo(1);
  pages.turnTo(3);
  const [, , before] = pages.state().pages ?? [];
  const [, , after] = pages.zoomTo(2).pages ?? [];
  expect(Math.abs((after?.rect.y ?? 0) - (before?.rect.y ?? 0))).toBeLessThan(2);
});

test("A spot is told in the page's own size, whatever the zoom", () => {
  const pages = open();
  for (const zoom of [0.5, 2]) {
    const { x, y } = pages.zoomTo(zoom).pages?.[0]?.rect ?? { x: 0, y: 0 };
    // At zoom 2 the point lies 200 pixels into the sheet, and dividing by the zoom gives 100
    // again.
    const point = { x: x + 100 * zoom, y: y + 50 * zoom };
    const spot = pages.spotOf({ ...point, width: 20 * zoom, height: 10 * zoom }, point);
    expect(spot).toMatchObject({ documentPageNumber: 1, documentPageCount: 5 });
    expect(spot.documentPagePoint?.x).toBeCloseTo(100, 0);
    expect(spot.documentPageRect?.height).toBeCloseTo(10, 0);
  }
});
