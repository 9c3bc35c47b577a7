import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { useBackToApp } from "@/client/core/navigation/use-back-to-app";
import { openView } from "@/client/testing/open-view";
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

async function openAt(address: string) {
  const screen = await openView(<Frame />, { address });
  watchSettingsEntry(screen.router);
  return screen;
}

test("the settings lead back to the page from which they were entered, with its search but not its place", async () => {
  const screen = await openAt("/m/memo_1?chatId=chat_2#part");
  await userEvent.click(screen.getByText("/settings/org/members"));
  await expect.element(screen.getByRole("status")).toHaveTextContent("settings");
  await userEvent.click(screen.getByText("/about"));
  await expect.poll(screen.address).toBe("/about");
  await userEvent.click(screen.getByText("Back to app"));
  await expect.poll(screen.address).toBe("/m/memo_1?chatId=chat_2");
});

test("settings opened as a window's first page lead to the home page", async () => {
  const { getByText, address } = await openAt("/settings/account/profile");
  await userEvent.click(getByText("Back to app"));
  await expect.poll(address).toBe("/home");
});
