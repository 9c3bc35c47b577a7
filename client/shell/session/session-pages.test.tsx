/*
 * Runs the session pages in a real browser page: the guard in its different states, the retry, the
 * hand-off to the desktop client and the return to an account. The first two work on the session
 * in jotai's default store, which the tests share, so openCanvases sets the loading and
 * unreachable flags anew each time.
 */
import { Outlet } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { CurrentUser } from "@/api/types";
import { type Session, sessionAtom } from "@/client/core/session/session";
import {
  beginAccountSwitch,
  clearAccountSwitch,
  markAccountSwitchReloading,
} from "@/client/core/storage/account-switch";
import { openView } from "@/client/testing/open-view";
import { ClientLaunch, handOffAddress } from "./auth-callback-page";
import { AuthenticatedRouteGuard } from "./authenticated-route-guard";
import { IndexRoutePage } from "./index-route-page";

const ana: CurrentUser = {
  id: "ana",
  email: "ana@northwind.example",
  role: "admin",
  organization_id: "org_1",
};

/**
 * The case's own fields are spread last, so it can turn a flag on again that was just reset.
 * Fields it doesn't name keep what the store held.
 */
async function openCanvases(session: Partial<Session>) {
  const store = getDefaultStore();
  store.set(sessionAtom, {
    ...store.get(sessionAtom),
    isLoading: false,
    isSessionUnreachable: false,
    ...session,
  });
  await openView(<AuthenticatedRouteGuard />, {
    address: "/canvases",
    pages: {
      "/canvases": { component: () => "Canvases" },
      "/onboarding": { component: () => "Onboarding" },
    },
  });
}

// The guard's four outcomes. "Sign in" is the label of the button on the not-found screen, which
// is where the guard sends a visitor.
test.each<[string, Partial<Session>, string]>([
  [
    "somebody who has finished onboarding",
    { user: { ...ana, onboarding_completed_at: "2026-01-05T09:00:00Z" } },
    "Canvases",
  ],
  ["somebody new", { user: ana }, "Onboarding"],
  ["nobody, while the service is away", { user: null, isSessionUnreachable: true }, "Can't reach Korvel"],
  ["a visitor", { user: null }, "Sign in"],
])("%s who opens a page behind the door sees it, or what comes first", async (_, session, text) => {
  await openCanvases(session);
  await expect.element(page.getByText(text, { exact: true })).toBeVisible();
});

test("a retry asks again, and waits while it is being answered", async () => {
  const refetchUser = vi.fn(async () => {});
  await openCanvases({ user: null, isSessionUnreachable: true, refetchUser });
  await page.getByRole("button", { name: "Try again" }).click();
  expect(refetchUser).toHaveBeenCalledOnce();
  const store = getDefaultStore();
  // The mocked refetch changes nothing, so loading is set by hand. The spread keeps
  // isSessionUnreachable true, and with it the screen whose button is checked.
  store.set(sessionAtom, { ...store.get(sessionAtom), isLoading: true });
  await expect.element(page.getByRole("button", { name: "Try again" })).toBeDisabled();
});

test("a sign-in is handed to the desktop client, by hand when it doesn't open by itself", async () => {
  // Only the two functions that ClientLaunch calls are faked. Everything else that tells time
  // stays real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const address = handOffAddress(btoa("token-1"));
  expect(address).toBe("korvel-dev://auth/callback?exchange_token=token-1");
  const open = vi.fn();
  await openView(<ClientLaunch address={address} open={open} />);
  await expect.element(page.getByRole("heading", { name: "Launching Korvel", exact: true })).toBeVisible();
  expect(open).toHaveBeenCalledWith(address);
  // Before the delay is over there is no link, only the heading without its dots.
  expect(page.getByRole("link").elements()).toEqual([]);

  // The same length as FALLBACK_DELAY_MS, which isn't exported: change both together.
  vi.advanceTimersByTime(2_000);
  await expect.element(page.getByRole("link", { name: "Open Korvel now" })).toHaveAttribute("href", address);
  // "%" isn't in the base64 alphabet, so atob throws and the message gets its prefix.
  expect(() => handOffAddress("%")).toThrow("Invalid auth payload: ");
});

test("who comes back to an account finds the page they left, however long it takes to load", async () => {
  beginAccountSwitch({ userId: ana.id });
  markAccountSwitchReloading();
  let arrive = () => {};
  const canvas = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const { router, address } = await openView(<Outlet />, {
    user: { ...ana, onboarding_completed_at: "2026-01-05T09:00:00Z" },
    pages: {
      "/": { component: IndexRoutePage },
      "/home": { component: () => "Home" },
      "/canvas": { component: () => "Launch plan", loader: () => canvas },
    },
  });
  // Not awaited yet: the loader waits for arrive(), so awaiting here would never end.
  const arrival = router.navigate({ to: "/canvas" as never, replace: true });
  await expect.poll(() => router.state.status).toBe("pending");
  // From here on only the isLeaving check in IndexRoutePage holds back its redirect to "/home".
  clearAccountSwitch();
  // Gives the index page a frame to render without the switch while the canvas is still loading.
  await new Promise(requestAnimationFrame);
  arrive();
  await arrival;
  await expect.element(page.getByText("Launch plan")).toBeVisible();
  expect(address()).toBe("/canvas");
});
