/*
 * Drives the theme through its start, a choice by the user and changes of the system's scheme, and
 * compares the page's attribute with the atom after each. The last test looks at computed styles
 * instead. Cleaning up ends the listener and removes the stored choice, so the next test begins as
 * a first start.
 */
import { getDefaultStore } from "jotai";
import { afterEach, expect, test, vi } from "vitest";
import { initTheme, setTheme, themeAtom } from "./theme";

let stop = () => {};

afterEach(() => {
  stop();
  vi.restoreAllMocks();
  localStorage.removeItem("theme");
  delete document.documentElement.dataset.theme;
});

/** A system whose scheme the test switches. */
function playSystem(isDark: boolean): (isDark: boolean) => void {
  // Each matchMedia call gets this one object, so the listener and later readings see the same
  // scheme.
  const query = Object.assign(new EventTarget(), { matches: isDark });
  vi.spyOn(window, "matchMedia").mockReturnValue(query as unknown as MediaQueryList);
  return (next) => {
    // Set before the event, because the handler reads the scheme anew.
    query.matches = next;
    query.dispatchEvent(new Event("change"));
  };
}

function shown() {
  return [document.documentElement.dataset.theme, getDefaultStore().get(themeAtom)];
}

test("a first start follows the system until the user chooses", () => {
  const switchSystem = playSystem(true);
  stop = initTheme();
  expect(localStorage.getItem("theme")).toBe('"system"');
  expect(shown()).toEqual(["dark", { value: "dark", isSystem: true }]);

  switchSystem(false);
  expect(shown()).toEqual(["light", { value: "light", isSystem: true }]);

  setTheme("dark");
  switchSystem(true);
  // Ends on light, so a page that still followed the system would fail to show dark.
  switchSystem(false);
  expect(shown()).toEqual(["dark", { value: "dark", isSystem: false }]);
});

test("the stored choice is there again after a reload", () => {
  playSystem(true);
  localStorage.setItem("theme", '"light"');
  stop = initTheme();
  expect(shown()).toEqual(["light", { value: "light", isSystem: false }]);
});

test("a floating surface has a light edge on dark pages", () => {
  const surface = document.createElement("div");
  surface.className = "shadow-popover";
  document.body.append(surface);
  const edge = () => getComputedStyle(surface).boxShadow;
  setTheme("light");
  const onLight = edge();
  setTheme("dark");
  expect(edge()).not.toBe(onLight);
  surface.remove();
});
