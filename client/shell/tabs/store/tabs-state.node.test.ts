/*
 * Checks the pure functions behind the tab store: closing, reopening, moving and ordering tabs, a
 * tab's history, and reading stored sets. Tab states are written as short strings, turned into a
 * state by one helper and back by another, so "aBc" means three tabs with the second one active.
 * No window or storage is needed, since the functions take a state and answer a new one, or the
 * same one when nothing changes.
 */
import { expect, test } from "vitest";
import type { TabsState } from "@/shared/bridge/payloads/tabs";
import { readTabSets, writeTabSets } from "./stored-tabs";
import { canStep, currentHref, pushHref, replaceHref, stepTo, type TabHistory } from "./tab-history";
import {
  withoutTabs,
  withTab,
  withTabMoved,
  withTabOrder,
  withTabsClosed,
  withTabsReopened,
} from "./tabs-state";

/** Tabs named by letters, the active one in capitals. */
function tabs(letters: string): TabsState {
  // Without a capital the active id names no tab, which is enough where only the list of tabs is
  // used, as for an order.
  const active = [...letters].find((letter) => letter !== letter.toLowerCase()) ?? "";
  return {
    tabs: [...letters.toLowerCase()].map((id) => ({ id, path: `/${id}` })),
    activeTabId: active.toLowerCase(),
    closedTabs: [],
  };
}

/** The same way round, by path: a tab that comes back may have another id. */
function letters({ tabs, activeTabId }: TabsState): string {
  return tabs.map(({ id, path }) => (id === activeTabId ? path.toUpperCase() : path).slice(1)).join("");
}

/**
 * Finds ids by substring, which works because they are single letters here.
 */
const close = (state: TabsState, ids: string) => withTabsClosed(state, ({ id }) => ids.includes(id));

// The new active tab sits at the number of tabs left before the old one. For "abCde" without "bcd"
// only a stays before, so place 1 is e. Closing all tabs changes nothing.
test.each([
  ["Abc", "c", "Ab"],
  ["aBc", "b", "aC"],
  ["abC", "c", "aB"],
  ["abCde", "bcd", "aE"],
  ["abC", "bc", "A"],
  ["A", "a", "A"],
  ["aB", "ab", "aB"],
])("%s without %s shows %s", (before, closed, after) => {
  expect(letters(close(tabs(before), closed))).toBe(after);
});

test("what one action closed comes back where it stood, shown if it was shown", () => {
  const reopen = (state: TabsState) => letters(withTabsReopened(state).state);
  // Entries go back in ascending index, 0, 2 and 3, so that each finds its earlier neighbours
  // already in place.
  expect(reopen(close(tabs("aBcd"), "acd"))).toBe("aBcd");
  expect(reopen(close(tabs("aBcd"), "bc"))).toBe("aBcd");
  // A single tab is shown even if it wasn't when it was closed.
  expect(reopen(close(tabs("aBcd"), "c"))).toBe("abCd");
  // Fewer tabs are left than there were: what stood further on stands at the end.
  const few = withoutTabs(close(tabs("Abcde"), "de"), ({ id }) => id !== "a");
  // Indexes 3 and 4 are clamped to 1 and 2, the end of the list at each insertion.
  expect(reopen(few)).toBe("Ade");
  expect(withTabsReopened(tabs("Ab"))).toEqual({ state: tabs("Ab") });
});

test("a tab whose id is taken gets another", () => {
  const closed = close(tabs("Abc"), "b");
  const { state, tab } = withTabsReopened(withTab(closed, { id: "b", path: "/x" }, 9).state);
  expect(letters(state)).toBe("aBcx");
  expect(new Set(state.tabs.map(({ id }) => id)).size).toBe(4);
  // Must be the new id: the old one, "b", now names the tab at /x.
  expect(state.activeTabId).toBe(tab?.id);
});

test("tabs change places, and one that opened meanwhile isn't lost", () => {
  // The index counts after the tab is taken out: place 2 in "bcd" lies between c and d.
  expect(letters(withTabMoved(tabs("Abcd"), "a", 2))).toBe("bcAd");
  expect(letters(withTabMoved(tabs("Abcd"), "d", -3))).toBe("dAbc");
  expect(withTabMoved(tabs("Ab"), "x", 0)).toEqual(tabs("Ab"));
  expect(letters(withTabOrder(tabs("Abcd"), tabs("cba").tabs))).toBe("cbAd");
});

test("a tab's history forgets what lay ahead of a new step, and takes no step twice", () => {
  let history: TabHistory | undefined;
  for (const href of ["/a", "/b", "/b", "/c"]) history = pushHref(history, href);
  history = stepTo(stepTo(history, -1), -1);
  expect(stepTo(history, -1)).toBeUndefined();
  expect(history && currentHref(history)).toBe("/a");
  // Pushing /a again keeps /b and /c ahead; /d then cuts them off, and /e takes the place of /d.
  history = replaceHref(pushHref(pushHref(history, "/a"), "/d"), "/e");
  expect(history.hrefs).toEqual(["/a", "/e"]);
  expect(canStep(history, 1)).toBe(false);
});

test("stored tabs are read in both forms, and what can't be used is left out", () => {
  const [ana, nobody] = [tabs("aB"), tabs("C")];
  const sets = { byUserId: new Map([["ana", ana]]), unowned: nobody, activeUserId: "ana" };
  expect(readTabSets(JSON.parse(JSON.stringify(writeTabSets(sets))))).toEqual(sets);
  // Without a version, the userId beside the tabs decides whether they are somebody's or unowned.
  expect(readTabSets({ ...ana, userId: "ana" })).toEqual({ ...sets, unowned: undefined });
  expect(readTabSets(nobody)).toEqual({ byUserId: new Map(), unowned: nobody, activeUserId: null });

  // Only the first entry survives: the others repeat its id, have a path with two slashes or lack
  // usable text. The active id belongs to a rejected tab, so the first one is active instead. The
  // closed tab has no path, which empties its group and drops it.
  const damaged = {
    tabs: [
      { id: "a", path: "/a" },
      { id: "a", path: "/b" },
      { id: "c", path: "//evil.example" },
      null,
      { id: 1 },
    ],
    activeTabId: "c",
    closedTabs: [{ tabs: [{ tab: { id: "d" } }] }, 3],
  };
  const byUserId = { ana: damaged, ben: { tabs: [] }, eva: null };
  expect(readTabSets({ version: 2, byUserId, activeUserId: 7 })).toEqual({
    byUserId: new Map([["ana", tabs("A")]]),
    unowned: undefined,
    activeUserId: null,
  });
  const first = { tabs: [{ id: "a", path: "/" }], activeTabId: "a" };
  expect(readTabSets(first).unowned?.tabs).toEqual([{ id: "a", path: "/home" }]);
  for (const value of [null, 3, "x", { version: 2 }, { tabs: "x" }]) {
    expect(readTabSets(value)).toEqual({ byUserId: new Map(), unowned: undefined, activeUserId: null });
  }
});
