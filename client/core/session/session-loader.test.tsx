import { QueryClientProvider } from "@tanstack/react-query";
import { createMemoryHistory, createRootRoute, createRouter, RouterProvider } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { CurrentUser } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { appQueryClient } from "@/client/core/api/queries";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { fakeService, refuse, unreachable } from "@/client/testing/fake-service";
import { type Session, sessionAtom } from "./session";
import { getSessionIdentity } from "./session-change";
import { SessionLoader } from "./session-loader";

const ana: CurrentUser = {
  id: "user_ana",
  email: "ana@northwind.example",
  role: "admin",
  organization_id: "org_1",
};
const ME = "GET /users/me";

beforeEach(() => {
  localStorage.clear();
  appQueryClient.clear();
});

afterEach(() => {
  vi.useRealTimers();
});

async function openWindow() {
  const routeTree = createRootRoute({ component: () => <SessionLoader isMainWindow /> });
  const history = createMemoryHistory({ initialEntries: ["/canvases"] });
  const router = createRouter({ routeTree, history });
  await render(
    <QueryClientProvider client={appQueryClient}>
      <RouterProvider router={router as never} />
    </QueryClientProvider>,
  );
  return { history };
}

/** What views see, in one word each. */
function state(): string {
  const { user, isLoading, isSessionUnreachable }: Session = getDefaultStore().get(sessionAtom);
  if (user) return user.id;
  if (isSessionUnreachable) return "unreachable";
  return isLoading ? "checking" : "signed out";
}

test("a window that can't reach the service keeps trying and signs in when the network is back", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const service = fakeService({ [ME]: unreachable });
  await openWindow();
  await expect.poll(state).toBe("unreachable");
  vi.advanceTimersByTime(15_000);
  await expect.poll(() => service.requests.length).toBe(2);
  expect(state()).toBe("unreachable");

  service.answers[ME] = { data: ana };
  window.dispatchEvent(new Event("online"));
  await expect.poll(state).toBe("user_ana");
  expect(getStorageItem({ key: "user" })).toEqual(ana);
  vi.advanceTimersByTime(60_000);
  expect(service.requests).toHaveLength(3);
});

test("a person who was signed in goes on working without a network", async () => {
  setStorageItem({ key: "user", value: ana });
  const service = fakeService({ [ME]: unreachable });
  await openWindow();
  await expect.poll(() => service.requests.length).toBe(1);
  await expect.poll(() => getDefaultStore().get(sessionAtom).isLoading).toBe(false);
  expect(state()).toBe("user_ana");
});

test("a session that the service has ended leaves nothing behind, and no newer one is ended with it", async () => {
  setStorageItem({ key: "user", value: ana });
  const service = fakeService({ [ME]: { data: ana } });
  const { history } = await openWindow();
  await expect.poll(() => getDefaultStore().get(sessionAtom).isLoading).toBe(false);
  const identity = getSessionIdentity();

  appEvents.emit("sign-out");
  await expect.poll(service.asked).toEqual([ME, ME]);
  expect(state()).toBe("user_ana");
  service.answers[ME] = () => refuse(401);

  await expect
    .poll(() => {
      appEvents.emit("sign-out");
      return history.location.pathname;
    })
    .toBe("/");
  expect(state()).toBe("signed out");
  expect(getStorageItem({ key: "user" })).toBeNull();
  expect(getSessionIdentity()).not.toBe(identity);
  expect(service.asked()).not.toContain("POST /auth/logout");
});

test("people without a session are signed out, not unreachable", async () => {
  fakeService({ [ME]: () => refuse(401) });
  const { history } = await openWindow();
  await expect.poll(state).toBe("signed out");
  expect(history.location.pathname).toBe("/canvases");
});
