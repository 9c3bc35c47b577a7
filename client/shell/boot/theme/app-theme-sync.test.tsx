/*
 * Plays both sides of the theme exchange: the host announces a preference, or this window sets
 * one, and the list of reports shows which changes were sent back.
 */
import "@/client/testing/desktop-host";
import { afterEach, expect, it } from "vitest";
import { render } from "vitest-browser-react";
import { initTheme, setTheme } from "@/client/core/theme/theme";
import { desktopHost } from "@/client/testing/desktop-host";
import { AppThemeSync } from "./app-theme-sync";

afterEach(() => localStorage.clear());

const reported = () => desktopHost.heard("set-app-theme").map(({ theme }) => theme);
const shown = () => expect.poll(() => document.documentElement.dataset.theme);

it("tells the host of this window's choices, and never of those that came from the host", async () => {
  const stopFollowing = initTheme();
  await render(<AppThemeSync />);
  // The first report comes from mounting, as nothing has been heard from the host yet.
  expect(reported()).toEqual(["system"]);

  desktopHost.tell("app-theme-preference-changed", { theme: "dark" });
  await shown().toBe("dark");
  desktopHost.tell("app-theme-preference-changed", { theme: "light" });
  await shown().toBe("light");
  // What is shown already changes nothing, and must not swallow the next choice either.
  desktopHost.tell("app-theme-preference-changed", { theme: "light" });
  setTheme("dark");
  // Dark came from the host before and was not reported; chosen here, it is. The host's three
  // messages have added nothing to the list.
  await expect.poll(reported).toEqual(["system", "dark"]);
  setTheme("light");
  await expect.poll(reported).toEqual(["system", "dark", "light"]);
  stopFollowing();
});
