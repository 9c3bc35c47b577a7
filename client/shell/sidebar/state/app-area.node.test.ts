/*
 * Pins down how getAppArea turns an address into an area, including the canvas type that makes a
 * /m/ page part of the wiki.
 */
import { expect, test } from "vitest";
import { getAppArea } from "./app-area";

// Near misses matter here: /customized only shares a prefix, and /agents/memo_1 is a single item
// below a list.
test.each([
  ["/settings/org/members", "settings"],
  ["/users/user_1", "settings"],
  ["/customize/skills", "customize"],
  ["/customized", "home"],
  ["/apps/app_1", "apps"],
  ["/wiki/pages/", "wiki"],
  ["/spaces/pull-requests/open/mine", "spaces/pull-requests"],
  ["/library/", "library"],
  ["/agents/runs", "agents"],
  ["/agents/memo_1", "home"],
  ["/canvases", "browse"],
  ["/folders/folder_1", "home"],
  ["/m/memo_1", "home"],
  ["/", "home"],
])("%s belongs to %s", (path, area) => {
  expect(getAppArea(path)).toBe(area);
});

test("a wiki page opened as a canvas belongs to the wiki", () => {
  expect(getAppArea("/m/memo_1", "wiki")).toBe("wiki");
});
