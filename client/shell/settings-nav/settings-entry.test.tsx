import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  Outlet,
  RouterProvider,
} from "@tanstack/react-router";
import { afterEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { useBackToApp } from "@/client/core/navigation/use-back-to-app";
import { useSettingsNavigation } from "./use-settings-navigation";
import { watchSettingsEntry } from "./watch-settings-entry";

afterEach(() => sessionStorage.clear());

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

function openAt(address: string) {
  const root = createRootRoute({ component: Frame });
  const page = createRoute({ getParentRoute: () => root, path: "$", component: () => null });
  const router = createRouter({
    routeTree: root.addChildren([page]),
    history: createMemoryHistory({ initialEntries: [address] }),
  });
  watchSettingsEntry(router);
  return { router, screen: render(<RouterProvider router={router as never} />) };
}

test("the settings lead back to the page from which they were entered, with its search but not its place", async () => {
  const { router, screen: rendering } = openAt("/m/memo_1?chatId=chat_2#part");
  const screen = await rendering;
  await userEvent.click(screen.getByText("/settings/org/members"));
  await expect.element(screen.getByRole("status")).toHaveTextContent("settings");
  await userEvent.click(screen.getByText("/about"));
  await expect.poll(() => router.state.location.pathname).toBe("/about");
  await userEvent.click(screen.getByText("Back to app"));
  await expect.poll(() => router.state.location.href).toBe("/m/memo_1?chatId=chat_2");
});

test("settings opened as a window's first page lead to the home page", async () => {
  const { router, screen: rendering } = openAt("/settings/account/profile");
  await userEvent.click((await rendering).getByText("Back to app"));
  await expect.poll(() => router.state.location.pathname).toBe("/home");
});
