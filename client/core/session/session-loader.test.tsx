/*
 * Mounts the session loader in a main window at /canvases and checks what views see as the service
 * answers, refuses or can't be reached. A test sets the stored user and the service's answers
 * first, because the loader reads storage and asks for the session as it mounts. Changing an entry
 * in service.answers later plays a service that has changed its mind. Counting the requests shows
 * that the window asks as often as needed and no more.
 */
import { getDefaultStore } from "jotai";
import { expect, test, vi } from "vitest";
import { appEvents } from "@/client/core/api/app-events";
import { appQueryClient } from "@/client/core/api/queries";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { fakeService, refuse, unreachable } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { MINUTE_MS } from "@/shared/durations";
import { type Session, sessionAtom } from "./session";
import { getSessionIdentity } from "./session-change";
import { SessionLoader } from "./session-loader";

const ME = "GET /users/me";

const openWindow = () => openView(<SessionLoader isMainWindow />, { address: "/canvases" });

/** How often the session was asked for. After a failure the window also looks whether the service is back. */
const timesAsked = ({ asked }: ReturnType<typeof fakeService>) =>
  asked().filter((request) => request === ME).length;

/** What views see, in one word each. */
function state(): string {
  // A known user wins over the other flags, so ana is reported even while a check runs or has
  // failed.
  const { user, isLoading, isSessionUnreachable }: Session = getDefaultStore().get(sessionAtom);
  if (user) return user.id;
  if (isSessionUnreachable) return "unreachable";
  return isLoading ? "checking" : "signed out";
}

test("a window that can't reach the service keeps trying and signs in when the network is back", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const service = fakeService({ [ME]: unreachable, "GET /features": unreachable });
  await openWindow();
  await expect.poll(state).toBe("unreachable");
  // As long as the loader's retry interval, so one retry goes out and makes two requests with the
  // first check.
  vi.advanceTimersByTime(15_000);
  await expect.poll(() => timesAsked(service)).toBe(2);
  // While a request is on its way, no other one goes out.
  await expect.poll(() => appQueryClient.isFetching()).toBe(0);
  expect(state()).toBe("unreachable");

  service.answers[ME] = { data: ana };
  window.dispatchEvent(new Event("online"));
  await expect.poll(state).toBe("ana");
  await expect.poll(() => getStorageItem({ key: "user" })).toEqual(ana);
  // The stored user shows that the effects of the sign-in have run, the clearing of the retry
  // interval among them. A minute would hold four more ticks, yet the count stays at three: first
  // check, retry, online event.
  vi.advanceTimersByTime(MINUTE_MS);
  expect(timesAsked(service)).toBe(3);
});

test("an error page from what stands before the service signs nobody out", async () => {
  const service = fakeService({ [ME]: () => refuse(502) });
  await openWindow();
  await expect.poll(state).toBe("unreachable");
  service.answers[ME] = { data: ana };
  // No online event is sent here, so the window has to recover by its own interval or by the
  // service-returned event.
  await expect.poll(state).toBe("ana");
});

test("a person who was signed in goes on working without a network", async () => {
  setStorageItem({ key: "user", value: ana });
  const service = fakeService({ [ME]: unreachable, "GET /features": unreachable });
  await openWindow();
  await expect.poll(() => timesAsked(service)).toBe(1);
  await expect.poll(() => getDefaultStore().get(sessionAtom).isLoading).toBe(false);
  expect(state()).toBe("ana");
});

test("a session that the service has ended leaves nothing behind, and no newer one is ended with it", async () => {
  setStorageItem({ key: "user", value: ana });
  const service = fakeService({ [ME]: { data: ana } });
  const { address } = await openWindow();
  await expect.poll(() => getDefaultStore().get(sessionAtom).isLoading).toBe(false);
  const identity = getSessionIdentity();

  // The event alone proves nothing: useRefusedSession asks the service, which still names ana, and
  // so she stays.
  appEvents.emit("sign-out");
  await expect.poll(service.asked).toEqual([ME, ME]);
  expect(state()).toBe("ana");
  // What stands before the service refuses without a word.
  service.answers[ME] = () => new Response(null, { status: 401 });

  await expect
    .poll(() => {
      // Sent anew in each round, because an event that arrives while an earlier one is being
      // settled is ignored.
      appEvents.emit("sign-out");
      return address();
    })
    .toBe("/");
  expect(state()).toBe("signed out");
  expect(getStorageItem({ key: "user" })).toBeNull();
  expect(getSessionIdentity()).not.toBe(identity);
  expect(service.asked()).not.toContain("POST /auth/logout");
});

test("somebody who is disabled while they work is told so", async () => {
  setStorageItem({ key: "user", value: ana });
  const notice = "Your account has been disabled.";
  const refusal = { detail: notice, status_code: 401, code: "account_disabled" };
  fakeService({ [ME]: () => Response.json(refusal, { status: 401 }) });
  const { address } = await openWindow();
  await expect.poll(address).toBe("/");
  expect(state()).toBe("signed out");
  expect(getDefaultStore().get(sessionAtom).disabledNotice).toBe(notice);
});

test("whoever comes back to a window finds there what an admin has decided meanwhile", async () => {
  setStorageItem({ key: "user", value: ana });
  const service = fakeService({ [ME]: { data: ana } });
  await openWindow();
  const session = () => getDefaultStore().get(sessionAtom);
  await expect.poll(() => session().isLoading).toBe(false);

  service.answers[ME] = { data: { ...ana, role: "member" } };
  window.dispatchEvent(new Event("focus"));
  // The first focus comes within ten seconds of the last answer and asks nothing. With the date a
  // minute ahead the second one does, which gives two requests in all. Timeouts stay real, so the
  // delayed question still goes out.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 60_000 });
  window.dispatchEvent(new Event("focus"));
  await expect.poll(() => session().user?.role).toBe("member");
  expect(service.asked()).toEqual([ME, ME]);
});

test("people without a session are signed out, not unreachable", async () => {
  fakeService({ [ME]: () => refuse(401) });
  const { address } = await openWindow();
  await expect.poll(state).toBe("signed out");
  // With no user signOut returns before it calls leave, so the window keeps its address.
  expect(address()).toBe("/canvases");
});
