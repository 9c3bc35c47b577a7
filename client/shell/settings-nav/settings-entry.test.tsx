/*
 * Checks in a running router where the way back from the settings leads. Frame puts the back
 * button, two ways into the settings and the name of the current area around the routed page, and
 * openAt attaches watchSettingsEntry to the router once the view is open. The tests then click
 * through Frame and poll the address, as navigation finishes some time after a click.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { useBackToApp } from "@/client/core/navigation/use-back-to-app";
import { openView, type PageOptions } from "@/client/testing/open-view";
import { useSettingsNavigation } from "./use-settings-navigation";
import { watchSettingsEntry } from "./watch-settings-entry";

function Frame() {
  const goBack = useBackToApp();
  const { navigateToSettingsPage, isOnSettingsPage } = useSettingsNavigation(() => {});
  return (
    <>
      <button type="button" onClick={goBack}>
        Back to app
      </button>
      {["/settings/org/members", "/about"].map((to) => (
        <button key={to} type="button" onClick={() => navigateToSettingsPage(to)}>
          {to}
        </button>
      ))}
      <output>{isOnSettingsPage ? "settings" : "app"}</output>
      <Outlet />
    </>
  );
}

async function openAt(address: string, pages?: Readonly<Record<string, PageOptions>>) {
  const screen = await openView(<Frame />, { address, ...(pages && { pages }) });
  watchSettingsEntry(screen.router);
  return screen;
}

test("the settings lead back to the page from which they were entered, with its search but not its place", async () => {
  const screen = await openAt("/m/memo_1?chatId=chat_2#part");
  await userEvent.click(screen.getByText("/settings/org/members"));
  await expect.element(screen.getByRole("status")).toHaveTextContent("settings");
  // The about page counts as settings too, so this step must not replace /m/memo_1 as the page to
  // return to.
  await userEvent.click(screen.getByText("/about"));
  await expect.poll(screen.address).toBe("/about");
  await userEvent.click(screen.getByText("Back to app"));
  await expect.poll(screen.address).toBe("/m/memo_1?chatId=chat_2");
});

test("a page that was asked for just before the settings is the one that they lead back to", async () => {
  // The loader never settles, so /meetings is still pending when the settings are opened.
  const neverLoaded = { loader: () => new Promise<void>(() => {}) };
  const { getByText, address, router } = await openAt("/home", { "/meetings": neverLoaded, $: {} });
  void router.navigate({ to: "/meetings" });
  await expect.poll(address).toBe("/meetings");
  await userEvent.click(getByText("/settings/org/members"));
  // The match must be exact, as the text of a button also contains the word settings.
  await expect.element(getByText("settings", { exact: true })).toBeVisible();
  await userEvent.click(getByText("Back to app"));
  await expect.poll(address).toBe("/meetings");
});

// No other page came before, so the way back falls to /home.
test("settings opened as a window's first page lead to the home page", async () => {
  const { getByText, address } = await openAt("/settings/account/profile");
  await userEvent.click(getByText("Back to app"));
  await expect.poll(address).toBe("/home");
});
