/*
 * Drives the rendered tab bar with pointer and key events and checks the order, the selection and
 * the address that result, while `desktopHost` plays the host: `answer` sets what a call gets
 * back, `tell` sends the page an event and `heard` lists what the page has sent. `openWindow`
 * fills localStorage before it creates the store from it, and returns `shows`, which polls the
 * whole state as one line of text. Storage is checked apart from that, because a tab can be on
 * show without being saved.
 */
import "@/client/testing/desktop-host";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { appBridge } from "@/client/core/bridge/app-bridge";
import * as pageStorage from "@/client/core/storage/page-storage";
import { TabBar } from "@/client/shell/tabs/bar/tab-bar";
import { TabRouteSync } from "@/client/shell/tabs/bar/tab-route-sync";
import { createTabStore } from "@/client/shell/tabs/store/tab-store";
import { provideTabs } from "@/client/shell/tabs/store/use-tabs";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { Tab } from "@/shared/bridge/payloads/tabs";

desktopHost.answer("get-access-token", () => "token");
desktopHost.answer("tab-drag:ghost-show", () => undefined);
desktopHost.answer("tab-drag:preview", () => ({ hasTarget: false }));
// A drop ends early only for the outcome "transferred", so with this answer `TabDrag` goes on to
// open a new window.
desktopHost.answer("tab-drag:drop", () => ({ outcome: "none" }));

beforeEach(() => {
  fakeService();
  // Tabs are kept in localStorage and one test looks for leftover keys, so what an earlier test
  // stored must not remain.
  localStorage.clear();
});

/** A window in which Ana has tabs with these paths, the first of them active. */
async function openWindow(...paths: string[]) {
  // The path serves as the id too, which is why the tests can close a tab by its path.
  const tabs = paths.map((path) => ({ id: path, path }));
  localStorage.setItem("tabs-state", JSON.stringify({ tabs, activeTabId: paths[0], userId: "ana" }));
  const store = createTabStore(pageStorage, appBridge);
  provideTabs(store);
  const view = await openView(
    <>
      <TabBar />
      <TabRouteSync />
      <main style={{ marginTop: 200 }}>The page</main>
    </>,
    { user: {}, address: paths[0] },
  );
  // The star marks the selected tab, as in "*Library Meetings Folders at /library".
  const shown = () => {
    const tabs = page.getByRole("tab").elements();
    const names = tabs.map((tab) => (tab.ariaSelected === "true" ? "*" : "") + tab.textContent);
    return `${names.join(" ")} at ${view.address()}`;
  };
  return { store, shows: (expected: string) => expect.poll(shown).toBe(expected) };
}

const tab = (name: string) => page.getByRole("tab", { name });
/**
 * The saved tabs are looked up by user, unlike the flat state that `openWindow` writes, so this is
 * undefined until the store has saved in its own shape.
 */
const storedPaths = () => {
  const { byUserId } = JSON.parse(localStorage.getItem("tabs-state") ?? "{}");
  return byUserId?.ana?.tabs.map(({ path }: Tab) => path);
};

test("a tab goes where it is dragged along the strip, or moved by keys", async () => {
  const { shows } = await openWindow("/library", "/meetings", "/folders");
  await shows("*Library Meetings Folders at /library");
  await userEvent.dragAndDrop(tab("Library"), tab("Folders"));
  await shows("Meetings Folders *Library at /library");
  // The tab was not active before; the star on Folders afterwards shows that dragging it also
  // selects it.
  await userEvent.dragAndDrop(tab("Folders"), tab("Meetings"));
  await shows("*Folders Meetings Library at /folders");
  expect(storedPaths()).toEqual(["/folders", "/meetings", "/library"]);
  (tab("Folders").element() as HTMLElement).focus();
  // Two arrow presses move the tab from place 0 to 2, and the focus has to go along.
  await userEvent.keyboard("{Control>}{Shift>}{ArrowRight}{ArrowRight}{/Shift}{/Control}");
  await shows("Meetings Library *Folders at /folders");
  await expect.element(tab("Folders")).toHaveFocus();
});

test("Escape puts a dragged tab back, and a tab closed meanwhile leaves no gap", async () => {
  const { store, shows } = await openWindow("/library", "/meetings", "/folders", "/skills");
  const cards = () => [...document.querySelectorAll<HTMLElement>("[data-tab-id]")];
  // `place` counts in widths of the given card, from 10 pixels inside its left edge. The events
  // bubble to the window, where the drag listens, and share one pointerId because it ignores other
  // pointers.
  const point = (type: string, card: HTMLElement | undefined, place: number) => {
    const { left = 0, top = 0, width = 0 } = card?.getBoundingClientRect() ?? {};
    const [clientX, clientY] = [left + 10 + place * width, top + 10];
    const event = { bubbles: true, pointerId: 1, clientX, clientY };
    card?.querySelector("[role=tab]")?.dispatchEvent(new PointerEvent(type, event));
  };
  const dragFirst = (place: number) => {
    const [first] = cards();
    point("pointerdown", first, 0);
    point("pointermove", first, place);
  };
  // Compares drawn left edges with the document order. A drag changes that order only at its end,
  // so a tab carried past another makes this false.
  const areInPlace = () => {
    const places = cards().map((card) => card.getBoundingClientRect().left);
    return places.every((place, index) => index === 0 || place > (places[index - 1] ?? 0));
  };

  dragFirst(2.1);
  expect(areInPlace()).toBe(false);
  await userEvent.keyboard("{Escape}");
  await expect.poll(areInPlace).toBe(true);
  // Escape has already ended the drag, so this late release must not move the tab.
  point("pointerup", cards()[0], 0);
  await shows("*Library Meetings Folders Skills at /library");

  dragFirst(2.1);
  // The number of cards no longer fits the measured layout, so the strip is measured anew at the
  // release. It goes by the last move, not by where the release is, and Library lands behind the
  // two that remain.
  store.closeTab("/meetings");
  await expect.poll(() => cards().length).toBe(3);
  point("pointerup", cards()[0], 0);
  await shows("Folders Skills *Library at /library");

  dragFirst(1.1);
  // Here the dragged tab itself is closed, and no release follows to tidy up the strip.
  store.closeTab("/folders");
  await expect.poll(() => cards().length).toBe(2);
  await expect.poll(areInPlace).toBe(true);
});

test("a tab dropped outside gets a window of its own, or comes back when none opens", async () => {
  const { shows } = await openWindow("/library", "/meetings", "/folders");
  // The error makes `openTabWindow` reject after the tab was detached, so it has to return to
  // place 1 and be active again.
  desktopHost.answer("tab-window:open-window-for-tab", () => {
    throw new Error("No window");
  });
  await userEvent.dragAndDrop(tab("Meetings"), page.getByText("The page"));
  await expect.element(page.getByText("The tab could not be moved to a new window")).toBeVisible();
  await shows("Library *Meetings Folders at /meetings");
  // The state stored for the window that never opened must be gone as well.
  expect(Object.keys(localStorage).filter((key) => key.startsWith("tabs-state:"))).toEqual([]);

  const opened: string[] = [];
  desktopHost.answer("tab-window:open-window-for-tab", ({ tab, windowId }) => {
    // Storage is read while the host is being asked: the new window's tabs have to be there before
    // it opens.
    opened.push(tab.path, localStorage.getItem(`tabs-state:${windowId}`) ?? "");
    return { reused: false };
  });
  await userEvent.dragAndDrop(tab("Meetings"), page.getByText("The page"));
  await shows("Library *Folders at /folders");
  expect(opened).toEqual(["/meetings", expect.stringContaining("/meetings")]);
});

test("a tab of another window is this one's once it is dropped here, even if the release was heard first", async () => {
  const { shows } = await openWindow("/library", "/folders");
  await shows("*Library Folders at /library");
  const before = storedPaths();
  // The guest has the id of a tab that is already here, so mixing up the two would show.
  const guest = { id: "/library", path: "/skills" };
  const hold = () =>
    desktopHost.tell("tab-drag:insert", { tab: guest, localX: 0, withHandoff: true, isPreview: true });
  hold();
  await shows("Skills *Library Folders at /library");
  // Far beyond the strip's end, so the guest takes the last place.
  desktopHost.tell("tab-drag:handoff-move", { localX: 5000 });
  await shows("*Library Folders Skills at /library");
  desktopHost.tell("tab-drag:preview-clear");
  await shows("*Library Folders at /library");
  expect(storedPaths()).toEqual(before);

  hold();
  await shows("Skills *Library Folders at /library");
  // The release removes the preview, but the handoff's end that comes after it must still insert
  // the guest at the place where it was held, and save it.
  window.dispatchEvent(new PointerEvent("pointerup"));
  await shows("*Library Folders at /library");
  desktopHost.tell("tab-drag:handoff-end");
  await shows("*Skills Library Folders at /skills");
  expect(storedPaths()).toEqual(["/skills", "/library", "/folders"]);
});

test("a window goes where its only tab is dragged, and gives it to the window that it is dropped on", async () => {
  const { shows } = await openWindow("/library");
  const merged: string[] = [];
  desktopHost.answer("tab-drag:merge-window", ({ tab }) => void merged.push(tab.path));
  await userEvent.dragAndDrop(tab("Library"), page.getByText("The page"));
  expect(desktopHost.heard("tab-drag:begin-window")).toHaveLength(1);
  // With a single tab the drag moves the window itself, and `commit` is true because it ended in a
  // drop.
  expect(desktopHost.heard("tab-drag:end-window")).toEqual([{ commit: true }]);

  desktopHost.tell("tab-drag:request-merge", { screenX: 0, screenY: 0 });
  await expect.poll(() => merged).toEqual(["/library"]);
  desktopHost.tell("tab-drag:window-merged");
  // Having given its only tab away, the window goes on with a fresh Home tab.
  await shows("*Home at /home");
  await page.getByRole("button", { name: "New tab" }).click();
  // With two tabs the window has to ignore the same request, so `merged` keeps its one entry.
  desktopHost.tell("tab-drag:request-merge", { screenX: 0, screenY: 0 });
  await shows("Home *Home at /home");
  expect(merged).toHaveLength(1);
});
