/*
 * Checks what reading, clearing, switching accounts and setting words aside leave behind in local
 * and session storage. Both stores are emptied before each test, since several checks compare
 * everything that is left. Order matters in the longer scenarios: words move aside before the
 * clearing, and a switch begins before the clearing it must outlast.
 */
import { getDefaultStore } from "jotai";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import {
  accountSwitchAtom,
  beginAccountSwitch,
  clearAccountSwitch,
  consumeAccountSwitchRoute,
  markAccountSwitchReloading,
} from "./account-switch";
import { clearPersistedStorage } from "./clear-persisted-storage";
import { getStorageItem, setStorageItem } from "./page-storage";
import { bringWordsBack, forgetWaitingWords, setWordsAside } from "./waiting-words";

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

afterEach(() => {
  vi.useRealTimers();
});

test("what is stored comes back, and what can't be read is reported and counts as nothing", () => {
  // False is stored as the text "false", which counts as a value, so it wins over the default of
  // true.
  setStorageItem({ key: "sidebar-expanded", value: false });
  expect(getStorageItem({ key: "sidebar-expanded", defaultValue: true })).toBe(false);
  setStorageItem({ key: "sidebar-expanded" });
  expect(localStorage.getItem("sidebar-expanded")).toBeNull();

  localStorage.setItem("theme", "");
  expect(getStorageItem({ key: "theme", defaultValue: "dark" })).toBe("dark");
  // Text that is no JSON gives null although a default was passed.
  localStorage.setItem("theme", "{broken");
  expect(getStorageItem({ key: "theme", defaultValue: "dark" })).toBeNull();
  expect(crashReporter.recorded.at(-1)?.extra).toEqual({ key: "theme", value: "{broken" });
});

test("a sign-out takes what is a person's and leaves the layout, open tabs without their history", () => {
  const tabs = (...closedTabs: string[]) => ({
    tabs: [{ id: "1", path: "/home" }],
    activeTabId: "1",
    closedTabs,
  });
  // The last key begins like the tab keys without being one, and it has to go: matching by the
  // bare beginning would keep it.
  const items = {
    user: { id: "user_1" },
    "features-config": { userId: "user_1" },
    envOverrides: {},
    "canvas-memo_1-view-state": {},
    theme: "dark",
    "korvel-rc-opt-in:user_1": true,
    "tabs-state": { version: 2, byUserId: { user_1: tabs("/a"), user_2: tabs("/b") }, unowned: tabs("/c") },
    "tabs-state:popout_1": tabs("/d"),
    "tabs-statement": 1,
  };
  for (const [key, value] of Object.entries(items)) setStorageItem({ key, value });
  sessionStorage.setItem("account-switch", '{"userId":"user_2"}');
  sessionStorage.setItem("previous-location-before-settings", '"/home"');

  clearPersistedStorage();

  const left = Object.fromEntries(Object.keys(localStorage).map((key) => [key, getStorageItem({ key })]));
  expect(left).toEqual({
    theme: "dark",
    "korvel-rc-opt-in:user_1": true,
    "tabs-state": { version: 2, byUserId: { user_1: tabs(), user_2: tabs() }, unowned: tabs() },
    "tabs-state:popout_1": tabs(),
  });
  expect(Object.keys(sessionStorage)).toEqual(["account-switch"]);
});

test("an account switch outlives the reload it ends with, and dies by itself when it fails", () => {
  vi.useFakeTimers({ now: 1_000_000 });
  beginAccountSwitch({ userId: "user_2", organizationName: "Northwind" }, { preserveRoute: true });
  clearPersistedStorage();
  markAccountSwitchReloading();
  expect(getDefaultStore().get(accountSwitchAtom)).toMatchObject({ userId: "user_2", reloading: true });

  // Asking for the wrong user mustn't use up the mark: user_2 still gets true afterwards, and then
  // false, because the mark serves one reading.
  expect(consumeAccountSwitchRoute("user_1")).toBe(false);
  expect(consumeAccountSwitchRoute("user_2")).toBe(true);
  expect(consumeAccountSwitchRoute("user_2")).toBe(false);

  clearAccountSwitch();
  beginAccountSwitch({ userId: "user_2" });
  // Just past 15 seconds the switch has lapsed, so marking it as reloading no longer changes what
  // is stored.
  vi.advanceTimersByTime(15_001);
  markAccountSwitchReloading();
  expect(getStorageItem({ key: "account-switch", storageType: "sessionStorage" })).toMatchObject({
    reloading: false,
  });
});

test("what somebody hasn't sent waits for their return, out of the sight of whoever comes between", () => {
  const words = {
    "home-chat-draft": "Dear all",
    "draft:folder-1": "What is new?",
    "chat-1-draft": "Half a thought",
    "chat-1-unsent-messages": [{ message: { id: "m" } }],
    "canvas-memo_1-written-chats": ["1"],
  };
  const stored = () =>
    Object.fromEntries(Object.keys(localStorage).map((key) => [key, getStorageItem({ key })]));
  for (const [key, value] of Object.entries({ user: { id: "ana" }, ...words }))
    setStorageItem({ key, value });
  const leave = () => {
    // Comes before the clearing, which removes the user entry that says whose words these are.
    setWordsAside();
    clearPersistedStorage();
  };
  leave();
  // Each further window of hers clears once more.
  leave();

  bringWordsBack("ben");
  setStorageItem({ key: "user", value: { id: "ben" } });
  // Ben writes under a key that Ana used as well. His text is set aside under his own id, so hers
  // comes back unchanged.
  setStorageItem({ key: "chat-1-draft", value: "Mine" });
  expect(getStorageItem({ key: "home-chat-draft" })).toBeNull();
  leave();

  bringWordsBack("ana");
  // Ben's words still wait in an entry of their own, so this match is partial. Once they are
  // forgotten, nothing but hers may be left.
  expect(stored()).toMatchObject(words);
  forgetWaitingWords();
  expect(stored()).toEqual(words);
});
