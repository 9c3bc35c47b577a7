/*
 * Runs the tab store against localStorage and compares what the window shows with what was
 * written. A restart is a second store built on the same storage, so whatever the first one kept
 * only in memory is gone. Tests that sign in call switchTabsUser first, which decides under whose
 * name the tabs are stored.
 */
import "@/client/testing/desktop-host";
import { beforeEach, expect, test } from "vitest";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { clearPersistedUser } from "@/client/core/session/user-identity";
import * as pageStorage from "@/client/core/storage/page-storage";
import type { StoredTabs } from "./stored-tabs";
import { createTabStore, type TabStore } from "./tab-store";

const KEY = "tabs-state";

let tabs: TabStore;

/** The window as it comes back after a restart. */
function openWindow(): void {
  tabs = createTabStore(pageStorage, appBridge);
}

function stored(key = KEY): StoredTabs {
  // An absent key parses to null in spite of the return type, so going on to byUserId throws where
  // nothing was stored.
  return JSON.parse(localStorage.getItem(key) ?? "null");
}

beforeEach(() => {
  // Must come before the window opens: the store reads its tabs while it is constructed.
  localStorage.clear();
  openWindow();
});

test("each person finds their own tabs again after a restart, without what they had closed", () => {
  expect(tabs.switchTabsUser("ana")).toBe(false);
  tabs.setTabPath(tabs.getActiveTab().id, "/m/plan?chatId=1");
  // A title alone isn't persisted. It reaches storage with the tab opened next, and so outlives
  // the restart.
  tabs.setTabTitle(tabs.getActiveTab().id, "Plan");
  const notes = tabs.openTabInBackground("/m/notes", "Notes");
  tabs.openTabInBackground("/m/secret");
  tabs.closeTab(tabs.openNewTab().id);
  expect(tabs.switchTabsUser("ben")).toBe(false);
  expect(tabs.getActiveTab().path).toBe("/home");
  tabs.setTabPath(tabs.getActiveTab().id, "/meetings");

  openWindow();
  expect(tabs.getActiveTab().path).toBe("/meetings");
  expect(tabs.switchTabsUser("ana")).toBe(true);
  expect(tabs.activateTab(notes.id)).toEqual({ id: notes.id, path: "/m/notes", title: "Notes" });
  expect(stored().byUserId.ana?.tabs).toMatchObject([
    { path: "/m/plan?chatId=1", title: "Plan" },
    { path: "/m/notes" },
    { path: "/m/secret" },
  ]);
  // Changing users keeps the closed group; only a session change empties it.
  expect(stored().byUserId.ana?.closedTabs).toHaveLength(1);
});

test("a sign-out leaves nothing to reopen, neither stored nor in the window", () => {
  tabs.switchTabsUser("ana");
  tabs.closeTab(tabs.openNewTab().id);
  clearPersistedUser();
  // True because forgetPast leaves the active user as it was, so ana still counts as signed in
  // here.
  expect(tabs.switchTabsUser("ana")).toBe(true);
  expect(tabs.reopenClosedTab()).toBeUndefined();
  expect(stored().byUserId.ana?.closedTabs).toEqual([]);
});

test("a tab dragged over the window is stored once it is dropped there", () => {
  tabs.switchTabsUser("ana");
  const before = localStorage.getItem(KEY);
  // The id is deliberately one that is taken, so the window has to give the guest another.
  const guest = tabs.insertTab({ id: tabs.getActiveTab().id, path: "/m/guest" }, 0, { persist: false });
  const id = guest?.id ?? "";
  expect(id).not.toBe(tabs.getActiveTab().id);
  tabs.setPreviewTabId(id);
  tabs.moveTab(id, 1, { persist: false });
  expect(localStorage.getItem(KEY)).toBe(before);

  // Something else is stored meanwhile.
  tabs.setTabPath(tabs.getActiveTab().id, "/library");
  expect(stored().byUserId.ana?.tabs.map(({ path }) => path)).toEqual(["/library"]);
  // Committing clears the preview id before it stores; otherwise the guest would be filtered out
  // once more.
  expect(tabs.commitPreviewTab(id)?.path).toBe("/m/guest");
  expect(stored().byUserId.ana?.tabs.map(({ path }) => path)).toEqual(["/library", "/m/guest"]);
  expect(tabs.insertTab({ id: "x", path: "https://evil.example" }, 0)).toBeUndefined();
});

test("tabs opened from one stand behind it in their order", () => {
  const [first, last] = [tabs.getActiveTab(), tabs.openNewTab()];
  tabs.activateTab(first.id);
  tabs.openTabInBackground("/a");
  tabs.openTabInBackground("/b");
  // Neither /a nor /b is in this order, so they keep their own order at the end. Activating the
  // last tab then restarts the count, and /c lands at place 1, /d at 2.
  tabs.reorderTabs([last, first]);
  tabs.activateTab(last.id);
  tabs.openTabInBackground("/c");
  tabs.openTabInBackground("/d");
  expect(stored().unowned?.tabs.map(({ path }) => path)).toEqual(["/home", "/c", "/d", "/home", "/a", "/b"]);
});

test("a torn-off tab's window finds it under a key of its own", () => {
  tabs.switchTabsUser("ana");
  const torn = tabs.openTabInBackground("/m/plan");
  tabs.detachTab(torn.id);
  // The only tab left can't be detached.
  expect(tabs.detachTab(tabs.getActiveTab().id)).toBeUndefined();
  const key = `${KEY}:${tabs.seedTabWindow(torn)}`;
  expect(stored(key).byUserId.ana?.tabs).toEqual([torn]);
  tabs.dropTabWindowSeed(key.slice(KEY.length + 1));
  expect(localStorage.getItem(key)).toBeNull();
});
