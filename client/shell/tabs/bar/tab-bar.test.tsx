/*
 * Exercises the tab bar, the history buttons and the route sync together in a real browser. Saved
 * tabs are put into localStorage, a store is built from them, and the view is opened at an
 * address. The tests then act through keys, clicks or the router. Most checks poll one string that
 * joins the tab titles, the selected tab and the address, so tabs and page have to agree at the
 * same time.
 */
import "@/client/testing/desktop-host";
import type { HistoryState } from "@tanstack/react-router";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { beginAccountSwitch, clearAccountSwitch } from "@/client/core/storage/account-switch";
import * as pageStorage from "@/client/core/storage/page-storage";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { createTabStore } from "@/client/shell/tabs/store/tab-store";
import { provideTabs } from "@/client/shell/tabs/store/use-tabs";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { TabBar } from "./tab-bar";
import { TabHistoryNavigation } from "./tab-history-navigation";
import { TabRouteSync } from "./tab-route-sync";

// Registered once for the whole module, as the setup before each test doesn't repeat it.
desktopHost.answer("get-access-token", () => "token");

// The store is built after the clearing, so it can't start with tabs that the test before left in
// storage.
beforeEach(() => {
  fakeService();
  localStorage.clear();
  provideTabs(createTabStore(pageStorage, appBridge));
});

/**
 * All three parts work on the store that was provided last, so a press in one of them has to show
 * in the others.
 */
function Window() {
  return (
    <>
      <TabHistoryNavigation />
      <TabBar />
      <TabRouteSync />
    </>
  );
}

/**
 * Plays a page that names itself: the route sync picks the title up and writes it into the active
 * tab.
 */
function NamedPage({ title }: { readonly title: string }) {
  usePageTitle(title);
  return null;
}

/** A window in which Ana has tabs with these paths, the first of them active. */
async function openWindow(paths: string[], address = "/", state: HistoryState = {}) {
  // The path doubles as the id, which is why the first path can also name the active tab below.
  // Paths within one window must therefore differ.
  const tabs = paths.map((path) => ({ id: path, path }));
  localStorage.setItem("tabs-state", JSON.stringify({ tabs, activeTabId: paths[0], userId: "ana" }));
  // The store from the setup was made while storage was still empty, so a second one has to read
  // what was just written.
  provideTabs(createTabStore(pageStorage, appBridge));
  const view = await openView(<Window />, { user: {}, address, state });
  // Gives for example "*Library Folders at /library", where the star marks the selected tab.
  const shown = () => {
    const titles = page
      .getByRole("tab")
      .elements()
      .map((tab) => `${tab.getAttribute("aria-selected") === "true" ? "*" : ""}${tab.textContent}`);
    return `${titles.join(" ")} at ${view.address()}`;
  };
  // Polls, because navigation and titles settle only after the key or click has returned.
  return { ...view, shows: (expected: string) => expect.poll(shown).toBe(expected) };
}

test("a window opens where its tabs stand, and keys go through them", async () => {
  const { shows } = await openWindow(["/library", "/meetings?view=past", "/folders"]);
  // The window was opened at "/", so this also shows that the saved active tab moves the router.
  await shows("*Library Meetings Folders at /library");
  // Going back from the first of three tabs wraps round to the last, and the next step forward
  // wraps to the first again.
  await userEvent.keyboard("{Control>}{Shift>}{Tab}{/Shift}{/Control}");
  await shows("Library Meetings *Folders at /folders");
  await userEvent.keyboard("{Control>}{Tab}{/Control}");
  await shows("*Library Meetings Folders at /library");
  await userEvent.keyboard("{Control>}2{/Control}");
  await shows("Library *Meetings Folders at /meetings?view=past");
  // With three tabs there is no ninth, so Meetings stays active. It is the one that the next key
  // closes, and Folders to its right takes over.
  await userEvent.keyboard("{Control>}9{/Control}");
  await userEvent.keyboard("{Control>}w{/Control}");
  await shows("Library *Folders at /folders");
  await userEvent.keyboard("{Control>}{Alt>}w{/Alt}{/Control}");
  await shows("*Folders at /folders");
  // Reopening goes from the latest closing to the earliest: Library went last and comes back
  // first, then Meetings returns to its place between the two others.
  await userEvent.keyboard("{Control>}{Shift>}t{/Shift}{/Control}");
  await shows("*Library Folders at /library");
  await userEvent.keyboard("{Control>}{Shift>}t{/Shift}{/Control}");
  await shows("Library *Meetings Folders at /meetings?view=past");
});

test.each(["before", "into this account"])(
  "tabs that come back leave the window at the page of a link that was followed %s",
  async (when) => {
    // Has to come before the window opens, since the permission to keep the route is consumed when
    // Ana's tabs are first shown.
    if (when !== "before") beginAccountSwitch({ userId: "ana" }, { preserveRoute: true });
    const state = when === "before" ? { isOutsideLink: true } : {};
    const { shows } = await openWindow(["/library", "/folders"], "/meetings", state);
    await shows("*Meetings Folders at /meetings");
    // The saved page was put into the tab's history below the link's page, so one step back leads
    // from Meetings to Library.
    await page.getByRole("button", { name: "Back" }).click();
    await shows("*Library Folders at /library");
    // The switch is held outside localStorage, so the setup wouldn't take it away before the next
    // test.
    clearAccountSwitch();
  },
);

test("a required update leaves no trace in the tabs, so that the next version goes on where people were", async () => {
  const { router, address } = await openWindow(["/library?sort=name", "/force-upgrade"]);
  // Waits for the saved tab to be shown first, so that the navigation below is the only thing that
  // can touch its path.
  await expect.poll(address).toBe("/library?sort=name");
  await router.navigate({ href: "/force-upgrade", replace: true });
  await expect.poll(address).toBe("/force-upgrade");
  // A fresh store on the same storage stands for the next start. The first tab kept its path since
  // the sync skips the update page, and the second, saved on that page, comes back at "/home".
  const reopened = createTabStore(pageStorage, appBridge).getTabs();
  expect(reopened.map(({ path }) => path)).toEqual(["/library?sort=name", "/home"]);
});

test("the last tab leaves the closing key to the window", async () => {
  const { shows } = await openWindow(["/library"]);
  await shows("*Library at /library");
  // Dispatched by hand, because the test has to read afterwards whether a handler has claimed the
  // event.
  const press = new KeyboardEvent("keydown", {
    code: "KeyW",
    ctrlKey: true,
    bubbles: true,
    cancelable: true,
  });
  document.body.dispatchEvent(press);
  expect(press.defaultPrevented).toBe(false);
  await expect.element(page.getByRole("button", { name: /^Close/ })).not.toBeInTheDocument();
});

test("each tab has a way back of its own", async () => {
  const { router, shows } = await openWindow(["/library", "/folders"]);
  const [back, forward] = [
    page.getByRole("button", { name: "Go back" }),
    page.getByRole("button", { name: "Go forward" }),
  ];
  await shows("*Library Folders at /library");
  await expect.element(back).toBeDisabled();
  await router.navigate({ href: "/skills" });
  await router.navigate({ href: "/apps" });
  // Replaces "/apps" instead of adding to it, so the tab's history holds three entries: Library,
  // Skills and the sorted Apps.
  await router.navigate({ href: "/apps?sort=name", replace: true });
  await shows("*Apps Folders at /apps?sort=name");
  await page.getByRole("tab", { name: "Folders" }).click();
  await shows("Apps *Folders at /folders");
  await expect.element(back).toBeDisabled();
  await page.getByRole("tab", { name: "Apps" }).click();
  // One step leads to Skills, which shows that the visit to Folders in between added nothing to
  // this tab's history.
  await back.click();
  await shows("*Skills Folders at /skills");
  await back.click();
  await shows("*Library Folders at /library");
  // Two steps from Library pass Skills and end at the newest entry, after which there is nothing
  // further forward.
  await forward.click();
  await forward.click();
  await shows("*Apps Folders at /apps?sort=name");
  await expect.element(forward).toBeDisabled();
});

test("a tab's menu closes the others, and the window follows where its page is gone", async () => {
  const { shows } = await openWindow(["/library", "/skills", "/apps", "/folders"]);
  await shows("*Library Skills Apps Folders at /library");
  const choose = async (tab: string, entry: string) => {
    await page.getByRole("tab", { name: tab }).click({ button: "right" });
    await page.getByRole("menuitem", { name: entry }).click();
  };
  // Only Folders goes. Library was active and remains, so the address doesn't change.
  await choose("Apps", "Close tabs to the right");
  await shows("*Library Skills Apps at /library");
  // This time the active tab is among the closed ones, so the window has to move to Apps.
  await choose("Apps", "Close others");
  await shows("*Apps at /apps");
  // Library and Skills were closed by one choice and come back by one, with Library active again.
  // Folders, closed earlier, stays away.
  await choose("Apps", "Reopen closed tab");
  await shows("*Library Skills Apps at /library");
  await page.getByRole("button", { name: "New tab" }).click();
  await shows("Library Skills Apps *Home at /home");
  // Closes Apps and the active Home, so Skills becomes active and its page is shown.
  await choose("Skills", "Close tabs to the right");
  await shows("Library *Skills at /skills");
});

test("a tab goes by the name of its page, also once another one is in view", async () => {
  const { router, rerender, shows } = await openWindow(["/users/ben", "/library"]);
  // Until the page gives a name, the tab shows a general one that follows from its path.
  await shows("*Profile Library at /users/ben");
  const named = (title: string) => (
    <>
      <Window />
      <NamedPage title={title} />
    </>
  );
  await rerender(named("Ben Okafor"));
  await shows("*Ben Okafor Library at /users/ben");
  await page.getByRole("tab", { name: "Library" }).click();
  await rerender(named("All canvases"));
  await shows("Ben Okafor *All canvases at /library");
  // The last name belonged to "/library". A new path in the same tab drops it, although the
  // component that set it is still mounted.
  await router.navigate({ href: "/users/mila" });
  await shows("Ben Okafor *Profile at /users/mila");
});
