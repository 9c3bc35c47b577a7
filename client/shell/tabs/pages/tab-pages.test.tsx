/*
 * Checks in a real browser how the pages of tabs wait and come back: what they keep, when their
 * effects run and when they end for good. Each test stores a few tabs, opens the strip with its
 * pages and switches by pressing tabs. The page under test writes what its effects do into one
 * shared list, which the tests read to tell a page that is merely in view from one that has woken.
 */
import "@/client/testing/desktop-host";
import { useParams } from "@tanstack/react-router";
import { useEffect } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { announceSessionChange } from "@/client/core/session/session-change";
import * as pageStorage from "@/client/core/storage/page-storage";
import { useLastingEffect } from "@/client/core/ui/page-view";
import { TabBar } from "@/client/shell/tabs/bar/tab-bar";
import { TabRouteSync } from "@/client/shell/tabs/bar/tab-route-sync";
import { createTabStore } from "@/client/shell/tabs/store/tab-store";
import { provideTabs } from "@/client/shell/tabs/store/use-tabs";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { TabPages } from "./tab-pages";

desktopHost.answer("get-access-token", () => "token");

/**
 * Plain and lasting effects write to the same list, so their order among each other can be
 * compared too.
 */
const events = vi.fn();

beforeEach(() => {
  fakeService();
  events.mockClear();
});

/**
 * The plain effect stops whenever the page goes to sleep, the lasting one when its name changes or
 * the page is gone.
 */
function PersonPage() {
  const { id = "" } = useParams({ strict: false }) as { readonly id?: string };
  useEffect(() => {
    events(`${id} in view`);
    return () => events(`${id} out of sight`);
  }, [id]);
  useLastingEffect(id, (name) => {
    events(`${name} begins`);
    return () => events(`${name} ends`);
  });
  return (
    <label>
      Note on {id} <input />
    </label>
  );
}

/**
 * The first id is the active tab, and the address has to match it. `openTabs("ben", "mila")`
 * starts at `/users/ben` with mila not looked at yet, so mila has no page until its first press.
 */
async function openTabs(...ids: string[]) {
  const tabs = ids.map((id) => ({ id, path: `/users/${id}`, title: id }));
  localStorage.setItem("tabs-state", JSON.stringify({ tabs, activeTabId: ids[0], userId: "ana" }));
  provideTabs(createTabStore(pageStorage, appBridge));
  return openView(
    <>
      <TabRouteSync />
      <TabBar />
      <button type="button">Notifications</button>
      <TabPages />
    </>,
    { user: {}, address: `/users/${ids[0]}`, pages: { "/users/$id": { component: PersonPage }, $: {} } },
  );
}

const tab = (name: string) => page.getByRole("tab", { name });
const note = (name: string) => page.getByRole("textbox", { name: `Note on ${name}` });
/**
 * Each call has one argument, so flattening `[["ben in view"], ["ben begins"]]` gives the bare
 * strings.
 */
const heard = () => events.mock.calls.flat();

test("somebody who comes back to a tab goes on writing where they were", async () => {
  await openTabs("ben", "mila");
  await note("ben").click();
  await userEvent.keyboard("Tea");
  await tab("mila").click();
  await expect.element(note("mila")).toBeVisible();
  // Ben's field is still in the DOM. A search by role passes over what is `aria-hidden`, so this
  // says that it can't be reached.
  await expect.element(note("ben")).not.toBeInTheDocument();
  await tab("ben").click();
  await expect.element(note("ben")).toHaveFocus();
  // Nothing clicks the note again: the text lands behind "Tea" because the page got its focus and
  // caret back.
  await userEvent.keyboard(" at 4");
  await expect.element(note("ben")).toHaveValue("Tea at 4");
});

test("who goes on beside a page before it has woken keeps the focus there", async () => {
  await openTabs("ben", "mila");
  await note("ben").click();
  // The element is kept by itself, as the locator won't find it while its page is hidden.
  const noteOnBen = note("ben").element();
  await tab("mila").click();
  await expect.poll(heard).toContain("mila in view");
  events.mockClear();
  // A click straight on the element is handled before the next line runs. One through `userEvent`
  // takes longer, and the page might be awake by then.
  (tab("ben").element() as HTMLElement).click();
  await Promise.resolve();
  expect(document.activeElement).toBe(noteOnBen);
  const notifications = page.getByRole("button", { name: "Notifications" });
  (notifications.element() as HTMLElement).focus();
  // No event yet, so the focus moved in the gap between being in view and waking.
  expect(heard()).toEqual([]);
  await expect.poll(heard).toContain("ben in view");
  await expect.element(notifications).toHaveFocus();
});

test("a page that waited is in view before anything else is done", async () => {
  await openTabs("ben", "mila");
  await expect.element(note("ben")).toBeVisible();
  const noteOnBen = note("ben").element();
  await tab("mila").click();
  await expect.poll(heard).toContain("mila in view");
  // False for content under `content-visibility: hidden`, though the element stays connected.
  expect(noteOnBen.checkVisibility()).toBe(false);
  events.mockClear();

  (tab("ben").element() as HTMLElement).click();
  // What a press changes is drawn right behind it, long before the next frame.
  await Promise.resolve();
  expect(noteOnBen.checkVisibility()).toBe(true);
  expect(heard()).toEqual([]);
  await expect.poll(heard).toContain("ben in view");
});

test("a page out of sight does nothing but what shall last, and that ends with its tab", async () => {
  const { router } = await openTabs("ben", "mila");
  await expect.element(note("ben")).toBeVisible();
  await tab("mila").click();
  await expect.poll(heard).toContain("mila in view");
  await tab("ben").click();
  // Ben comes into view twice but begins once, and nothing has ended, as both tabs are still open.
  await expect
    .poll(heard)
    .toEqual([
      "ben in view",
      "ben begins",
      "ben out of sight",
      "mila in view",
      "mila begins",
      "mila out of sight",
      "ben in view",
    ]);

  // Within a tab one page takes the place of the other.
  await router.navigate({ href: "/users/tom" });
  // Ben's tab shows tom now. The page stays and its id changes, which ends what lasted for ben.
  // Mila's page waits in another tab and isn't touched.
  await expect.element(note("tom")).toBeVisible();
  expect(heard()).toContain("ben ends");
  expect(heard()).not.toContain("mila ends");

  await page.getByRole("button", { name: "Close mila" }).click({ force: true });
  await expect.poll(heard).toContain("mila ends");
  expect(heard()).not.toContain("tom ends");
});

test("nothing waits behind the tabs of somebody who has signed out", async () => {
  await openTabs("ben", "mila");
  await expect.element(note("ben")).toBeVisible();
  await tab("mila").click();
  await expect.element(note("mila")).toBeVisible();
  // Only waiting pages are dropped. Mila is in view and stays, so ben alone ends.
  announceSessionChange();
  await expect.poll(heard).toContain("ben ends");
  expect(heard()).not.toContain("mila ends");
});

test("two tabs with one address have a page each", async () => {
  const { router } = await openTabs("ben", "mila");
  await note("ben").fill("First");
  await tab("mila").click();
  await expect.element(note("mila")).toBeVisible();
  // Mila's tab goes to ben's address. Its note is empty although the first tab holds "First",
  // because pages are kept by tab id and not by address.
  await router.navigate({ href: "/users/ben" });
  await expect.element(note("ben")).toHaveValue("");
  await note("ben").fill("Second");
  // Chosen by place, since both tabs lead to the same address now.
  await page.getByRole("tab").first().click();
  await expect.element(note("ben")).toHaveValue("First");
  await page.getByRole("tab").last().click();
  await expect.element(note("ben")).toHaveValue("Second");
});
