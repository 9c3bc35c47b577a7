/*
 * Clicks real links in the test's page and records which paths followPageLinks hands over to be
 * opened in place. One listener serves the whole file, and its stop function is called by the last
 * test, so tests added after that one would find nothing listening.
 */
import { afterEach, expect, test } from "vitest";
import { followPageLinks } from "./follow-page-links";

const opened: string[] = [];
const stop = followPageLinks((path) => opened.push(path));
// What the listener leaves alone must not carry the test's own page away.
window.addEventListener("click", (event) => event.preventDefault());

afterEach(() => {
  document.body.innerHTML = "";
  opened.length = 0;
});

function click(markup: string, options: MouseEventInit = {}): void {
  document.body.innerHTML = markup;
  // Where the link holds a b element the click starts there, so the listener has to find the link
  // around it.
  const target = document.querySelector("a b") ?? document.querySelector("a");
  target?.dispatchEvent(new MouseEvent("click", { bubbles: true, cancelable: true, ...options }));
}

test("a plain click on a page's address opens it in place", () => {
  // Handed over as "/m/memo_1" + "?chat=2" + "#end", without the origin.
  click('<a href="/m/memo_1?chat=2#end"><b>Launch plan</b></a>');
  click(`<a target="_self" href="${window.location.origin}/home">Home</a>`);
  expect(opened).toEqual(["/m/memo_1?chat=2#end", "/home"]);
});

test.each([
  ["a new tab by key", '<a href="/home">Home</a>', { ctrlKey: true }],
  ["a new tab by target", '<a href="/home" target="_blank">Home</a>', {}],
  ["a download", '<a href="/home" download>Home</a>', {}],
  ["another site", '<a href="https://example.com/home">Home</a>', {}],
  ["the service's own pages", '<a href="/auth/login">Sign in</a>', {}],
  ["a text that is being edited", '<p contenteditable="true"><a href="/home">Home</a></p>', {}],
])("%s stays the browser's", (_, markup, options) => {
  click(markup, options);
  expect(opened).toEqual([]);
});

test("stopping leaves every link to the browser", () => {
  stop();
  click('<a href="/home">Home</a>');
  expect(opened).toEqual([]);
});
