/*
 * Checks what the guard lets through at "/debug": the page itself, a redirect to the start page,
 * or neither while it waits. The first test writes the stored features straight into the atom and
 * changes them under a mounted guard, while the second hands them to openView and runs for
 * production and for development. Both override PROD, which is undone after each test.
 */
import { Outlet, useLocation } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { afterEach, expect, test } from "vitest";
import { featuresConfigAtom } from "@/client/core/features/features-store";
import { openView } from "@/client/testing/open-view";
import { clearEnvOverrides, setEnvOverride } from "@/shared/env/page-env";
import { StaffRouteGuard } from "./staff-route-guard";

afterEach(clearEnvOverrides);

/**
 * Only "/debug" gets the guard, so its redirect to "/" lands on a page that isn't guarded itself.
 */
function Pages() {
  return useLocation().pathname === "/debug" ? <StaffRouteGuard /> : <Outlet />;
}

const pages = { "/": { component: () => "Start" }, "/debug": { component: () => "Debug" } };

/**
 * The features are replaced as a whole and the rest of the snapshot is kept.
 */
function know(staff: boolean, verified: boolean) {
  getDefaultStore().set(featuresConfigAtom, ({ snapshot }) => ({
    snapshot: { ...snapshot, features: { staff } },
    userId: "ana",
    verified,
  }));
}

test("somebody who has become staff isn't turned away by what was stored last time", async () => {
  setEnvOverride("PROD", true);
  const { container, rerender } = await openView(null, { address: "/debug", pages, user: {} });
  know(false, false);
  await rerender(<Pages />);
  // Neither text may show: unverified features can't turn anybody away, so the guard still waits.
  expect(container.textContent).not.toMatch(/Start|Debug/);
  know(true, true);
  await expect.poll(() => container.textContent).toBe("Debug");
  // Whoever was staff last time doesn't wait for a service that is away.
  know(true, false);
  await expect.poll(() => container.textContent).toBe("Debug");
});

test.each([
  { isProduction: true, shown: "Start" },
  { isProduction: false, shown: "Debug" },
])("who isn't staff sees $shown, in production: $isProduction", async ({ isProduction, shown }) => {
  setEnvOverride("PROD", isProduction);
  const features = { staff: false };
  const { container, router } = await openView(<Pages />, { address: "/debug", pages, features });
  await expect.poll(() => container.textContent).toBe(shown);
  // Back would lead to the page that leads here.
  expect(router.history.length).toBe(1);
});
