/*
 * Opens the app settings as a browser shows them and checks that the release switch works, that
 * the download link is there and that no section of the desktop client slips in.
 */
import { getDefaultStore } from "jotai";
import { expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { releaseChannelAtom } from "@/client/core/updates/release-channel";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { openView } from "@/client/testing/open-view";
import { AppSettingsPage } from "./app-settings-page";

test("a browser has what it can do itself, and the way to the desktop client", async () => {
  await page.viewport(1280, 900);
  // The default store outlives a single test, so the old value is kept and put back at the end,
  // even if the test fails.
  const store = getDefaultStore();
  const before = store.get(releaseChannelAtom);
  const setOptedIn = vi.fn();
  store.set(releaseChannelAtom, { ...before, eligible: true, setOptedIn });
  onTestFinished(() => store.set(releaseChannelAtom, before));

  await openView(
    <SidebarProvider>
      <AppSettingsPage />
    </SidebarProvider>,
    { features: { global_ask_korvel_window: true, meeting_join_shortcut: true, local_computer_use: true } },
  );
  await expect.element(page.getByRole("link", { name: "Download app" })).toBeVisible();
  await page.getByRole("switch").click();
  expect(setOptedIn).toHaveBeenCalledWith(true);
  // The exact list also proves that the "Recording" section stays out.
  expect(
    page
      .getByRole("heading", { level: 2 })
      .elements()
      .map((title) => title.textContent),
  ).toEqual(["App Settings", "Unlock the full experience"]);
});
