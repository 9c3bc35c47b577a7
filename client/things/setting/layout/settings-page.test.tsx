/*
 * Checks in a real browser that `SettingsPage` keeps a scroll position for each path, by way of
 * the router's scroll restoration. Both test pages share one frame, and their tall filler leaves
 * room to scroll.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { openView } from "@/client/testing/open-view";
import { SettingsPage } from "./settings-page";

const pageAbout = (name: string) => ({
  component: () => (
    <SettingsPage>
      <h2>{name}</h2>
      <div style={{ height: 3000 }} />
    </SettingsPage>
  ),
});

test("each page begins at its top, and stands where it was when the user comes back", async () => {
  await page.viewport(1200, 800);
  const { router } = await openView(
    <SidebarProvider>
      <main style={{ height: 600, flex: 1 }}>
        <Outlet />
      </main>
    </SidebarProvider>,
    {
      address: "/settings/org/details",
      pages: { "/settings/org/details": pageAbout("Details"), "/settings/org/models": pageAbout("Models") },
      user: {},
    },
  );
  const heading = (name: string) => page.getByRole("heading", { name });
  // Looked up anew at each call, since a navigation may put another element in its place.
  const scroller = () => document.querySelector("main > div");

  await expect.element(heading("Details")).toBeVisible();
  // Listens before scrolling, so that the event can't be missed.
  const scrolled = new Promise((resolve) => scroller()?.addEventListener("scroll", resolve, { once: true }));
  scroller()?.scrollTo({ top: 500 });
  await scrolled;
  await router.navigate({ to: "/settings/org/models" as never });
  await expect.element(heading("Models")).toBeVisible();
  expect(scroller()?.scrollTop).toBe(0);

  router.history.back();
  await expect.element(heading("Details")).toBeInTheDocument();
  // Polls, because the position may be restored only after the heading is in the document.
  await expect.poll(() => scroller()?.scrollTop).toBe(500);
});
