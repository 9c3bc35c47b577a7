/*
 * Sends the browser's print events by hand and checks which elements carry data-printed before and
 * after.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { printWholePages } from "./print-whole-pages";

const print = (event: "beforeprint" | "afterprint") => window.dispatchEvent(new Event(event));
const printed = () => [...document.querySelectorAll("[data-printed]")].map(({ id }) => id);

function showPage(markup: string): void {
  // The nav is taller than the scrollers used here, but stands outside main and so must not be
  // picked.
  document.body.innerHTML = `<nav style="height: 900px; overflow-y: auto"></nav><main>${markup}</main>`;
}

const scroller = (id: string, height: number, attributes = "") =>
  `<div id="${id}" ${attributes} style="height: ${height}px; overflow-y: auto"><p style="height: 2000px"></p></div>`;

afterEach(() => document.body.replaceChildren());

test("of a page is printed what scrolls in most of its room", () => {
  onTestFinished(printWholePages());
  // Both are equally wide, so 500 px of height beats 50.
  showPage(scroller("composer", 50) + scroller("list", 500));
  print("beforeprint");
  expect(printed()).toEqual(["list"]);
  print("afterprint");
  expect(printed()).toEqual([]);
});

test("a page that says itself what belongs on paper is left as it is", () => {
  onTestFinished(printWholePages());
  // The larger chat stays unmarked because text already carries the mark, which must also outlast
  // afterprint.
  showPage(scroller("chat", 500) + scroller("text", 300, "data-printed"));
  print("beforeprint");
  expect(printed()).toEqual(["text"]);
  print("afterprint");
  expect(printed()).toEqual(["text"]);
});
