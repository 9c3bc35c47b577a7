/*
 * Drives the real menu builder and bridge on an in-memory platform, choosing items by their labels
 * as a user would. `openMenu` sets up one main window and a production build for each test, and
 * the tests then look at the page, the window or the menu that was installed last.
 */
import { afterEach, expect, it, vi } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { chooseCommand, findCommand } from "@/host/platform/shell/shell-menus";
import { decodeMessage } from "@/shared/bridge/wire";
import { getEnvOverrides } from "@/shared/env/host-env";
import { buildApplicationMenu } from "./build-application-menu";

afterEach(() => {
  // The override is shared by the whole module, so it would otherwise leak from one test into the
  // next.
  delete getEnvOverrides().PROD;
});

function openMenu(userFacingUpdatesCheck = async () => {}, system: "macos" | "windows" = "macos") {
  // Must be set before the menu is built, since the first installation already reads it.
  getEnvOverrides().PROD = true;
  const platform = createMemoryPlatform({ system });
  const main = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
  const appWindows = { all: () => [main], primary: () => main, showPrimary: async () => main.show() };
  const crashReports = { captureException: vi.fn() };
  const menu = buildApplicationMenu({
    platform,
    appWindows,
    bridge: new HostBridge(platform.windows, appWindows, recordingLog()),
    crashReports,
    userFacingUpdatesCheck,
    newWindow: () => {},
    hideApplication: () => {},
    closeApplication: () => {},
    confirmQuit: () => {},
  });
  // Looks up the installed menu on each call. The menu is replaced when its state changes, so one
  // kept from earlier would be out of date.
  const find = (...path: string[]) => findCommand(platform.menus.applicationMenu, path);
  const choose = (...path: string[]) => chooseCommand(platform.menus.applicationMenu, path);
  return { menu, main, find, choose, crashReports };
}

it("shows the main window for a command that its page carries out", async () => {
  const { main, choose } = openMenu();
  choose("File", "New Chat");
  // The window is shown asynchronously before the message is sent, so the message isn't there yet
  // when `choose` returns.
  await vi.waitFor(() => expect(main.page.received).toHaveLength(1));
  expect(decodeMessage(main.page.received[0] ?? "")).toMatchObject({ channel: "new-chat" });
  expect(main.isVisible()).toBe(true);
});

it("can't check for updates twice at once, and can again after a failure", async () => {
  const failure = new Error("offline");
  const { menu, find, choose, crashReports } = openMenu(() => Promise.reject(failure));
  choose("Korvel", "Check for Updates...");
  // Installs the menu again in the middle of the check. The next line proves that this doesn't
  // bring the item back to its idle label.
  menu.setStaff(true);
  // The check runs up to its first await within `choose`, so the changed label is in place by now.
  expect(choose("Korvel", "Checking for Updates...")).toBe(false);
  await vi.waitFor(() => expect(find("Korvel", "Check for Updates...")?.enabled).toBe(true));
  expect(crashReports.captureException).toHaveBeenCalledWith(failure);
  expect(find("Korvel", "Dev settings...")).toBeDefined();
});

// "Dev settings..." is looked for on both systems and expected on neither, because this is a
// production build and `setStaff` is not called.
it.each([
  { system: "macos", items: ["Hide Korvel", "Close Korvel"] },
  { system: "windows", items: [] },
] as const)("holds on $system only what that system has", ({ system, items }) => {
  const { find } = openMenu(undefined, system);
  const special = ["Dev settings...", "Hide Korvel", "Close Korvel"];
  expect(special.filter((label) => find("Korvel", label))).toEqual(items);
});

it("magnifies the focused page step by step, within bounds", () => {
  const { main, choose } = openMenu();
  // Zooming acts on the focused window's page and does nothing without one.
  main.show();
  choose("View", "Zoom In");
  expect(main.page.zoomFactor()).toBe(1.1);
  // Six presses lead from 1.1 to 0.5; the other four would go lower and are held at the limit.
  for (let press = 0; press < 10; press += 1) choose("View", "Zoom Out");
  expect(main.page.zoomFactor()).toBe(0.5);
});
