/*
 * Tests useUserAndOrgSettings in a real browser page against a fake service. Each test starts with
 * the same admin in the session atom and in the query cache, opens the hook, makes changes and
 * moves the faked timers past the save delay. It then compares what was sent, what the view shows
 * and what the session holds. The shared copies and the query client live as long as the module,
 * so a test should let its saves finish before it ends.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { getDefaultStore } from "jotai";
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { CurrentUser, Organization } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { userByIdKey } from "@/client/core/queries/users";
import { sessionAtom } from "@/client/core/session/session";
import { Toaster } from "@/client/kit/feedback/toaster";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { useUserAndOrgSettings } from "./use-user-and-org-settings";

/**
 * Has no network_mode, which lets a test tell a change that was taken back from one that stayed.
 */
const northwind: Organization = { id: "org_1", name: "Northwind", allowed_url_patterns: "a.example" };
const ana = {
  id: "user_ana",
  email: "ana@northwind.example",
  role: "admin",
  organization_id: "org_1",
  organization: northwind,
  first_name: "Ana",
} satisfies CurrentUser;
/**
 * The hook reads the session's user under this same key, so tests can both prepare and inspect
 * that record.
 */
const meKey = apiQueryOptions("get", "/users/me").queryKey;

// Runs before the timers are faked; a later import of the same module is then served from the
// module cache.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

beforeEach(() => {
  // Failures are also told to developers.
  vi.spyOn(console, "trace").mockReturnValue();
  vi.spyOn(appBridge.logger, "debug").mockReturnValue();
  // Only these two are faked, so the save delay is under the test's control while promises and the
  // date go on as usual.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const store = getDefaultStore();
  store.set(sessionAtom, { ...store.get(sessionAtom), user: ana });
  // showOthersChanges compares this record before and after an answer. Without it there would be
  // nothing to compare, and no view would hear of the news.
  appQueryClient.setQueryData(meKey, { data: ana });
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** A service that stores what it is sent, unless the change is refused. */
function serve(isRefused = (_changes: Record<string, unknown>) => false) {
  // Returned while still empty and filled as requests arrive. Refused changes are listed too,
  // because they are recorded before the check.
  const sent: object[] = [];
  // The two records are stored apart: after a rename of the organization, answers about the user
  // still carry the old name.
  const stored: Record<string, object> = { organization: northwind, me: ana };
  const patch = (name: string) => async (request: Request) => {
    const changes = await request.json();
    sent.push(changes);
    if (isRefused(changes)) return refuse(422, "Not like this");
    stored[name] = { ...stored[name], ...changes };
    return Response.json({ data: stored[name] });
  };
  fakeService({ "PATCH /organization": patch("organization"), "PATCH /users/me": patch("me") });
  return sent;
}

/**
 * Each call opens a view of its own with its own savers, though all share the module's copies and
 * query client.
 */
const openSettings = () =>
  renderHook(() => useUserAndOrgSettings(), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={appQueryClient}>
        {children}
        <Toaster />
      </QueryClientProvider>
    ),
  });

/**
 * As long as the hook's save delay. The async variant also lets promise callbacks run between
 * timers.
 */
const pause = () => vi.advanceTimersByTimeAsync(500);
const sessionOrganization = () => appQueryClient.getQueryData(meKey)?.data.organization;
const toasts = () => [...document.querySelectorAll(".toast")].map((toast) => toast.textContent);

test("two fields changed one right after the other are both stored, by one request", async () => {
  const sent = serve();
  appQueryClient.setQueryData(userByIdKey(ana.id), { id: ana.id, first_name: "Ana" });
  const { result, act } = await openSettings();
  const saves: Promise<boolean>[] = [];
  // `void` keeps act from waiting for the save, which can't settle until the timers are advanced.
  await act(() => void saves.push(result.current.setUser({ first_name: "Anna" })));
  await vi.advanceTimersByTimeAsync(400);
  await act(() => void saves.push(result.current.setUser({ last_name: "Ruiz" })));
  expect(result.current.user).toMatchObject({ first_name: "Anna", last_name: "Ruiz" });
  await vi.advanceTimersByTimeAsync(400);
  // 800 ms after the first change but 400 after the second: the second change restarted the pause,
  // otherwise a request would have left at 500.
  expect(sent).toEqual([]);
  await pause();
  await Promise.all(saves);
  expect(sent).toEqual([{ first_name: "Anna", last_name: "Ruiz" }]);
  expect(appQueryClient.getQueryData(meKey)?.data.last_name).toBe("Ruiz");
  expect(appQueryClient.getQueryData(userByIdKey(ana.id))).toMatchObject({ first_name: "Anna" });
});

test("who comes back before a change is stored finds it there, and sees when it is refused", async () => {
  // Matches only the organization's change; the user's body has first_name, not name.
  serve((changes) => "name" in changes);
  const first = await openSettings();
  await first.act(async () => {
    void first.result.current.setUser({ first_name: "Anna" });
    void first.result.current.setOrg({ name: "Southwind" });
  });
  await first.unmount();
  // The new view starts with the session's record, which still says Ana and Northwind, and
  // withWaiting lays the unanswered changes over it.
  const { result, act } = await openSettings();
  expect(result.current).toMatchObject({ user: { first_name: "Anna" }, org: { name: "Southwind" } });
  await act(pause);
  await expect.poll(() => result.current.org.name).toBe("Northwind");
  expect(result.current.user.first_name).toBe("Anna");
});

test("what another window changes shows, and what stands here unsaved stays", async () => {
  serve();
  const { result, act } = await openSettings();
  await act(async () => void result.current.setUser({ first_name: "Anna" }));
  const elsewhere = { title: "Head of Product", organization: { ...northwind, name: "Southwind" } };
  // Only title and organization differ between before and after, so only they are taken over.
  // first_name is "Ana" in both and leaves the unsaved "Anna" alone.
  await act(() => appEvents.emit("user-refreshed", { before: ana, after: { ...ana, ...elsewhere } }));
  expect(result.current.user).toMatchObject({ first_name: "Anna", title: "Head of Product" });
  expect(result.current.org.name).toBe("Southwind");
  // Sends the open change, so that it doesn't wait on into the next test.
  await act(pause);
});

test("what others changed shows with the answer to an own change, but no older organisation", async () => {
  fakeService({
    "PATCH /users/me": async () => {
      // Holds the user's answer back until the session has the new organization. The answer still
      // contains Northwind, which must not replace Southwind.
      await expect.poll(sessionOrganization).toMatchObject({ name: "Southwind" });
      return Response.json({ data: { ...ana, first_name: "Anna", title: "Head of Product" } });
    },
    "PATCH /organization": { data: { ...northwind, name: "Southwind", network_mode: "block_all" } },
  });
  const { result, act } = await openSettings();
  await act(async () => {
    const saves = [
      result.current.setUser({ first_name: "Anna" }),
      result.current.setOrg({ name: "Southwind" }),
    ];
    await pause();
    await Promise.all(saves);
  });
  expect(result.current.user).toMatchObject({ first_name: "Anna", title: "Head of Product" });
  // network_mode wasn't asked for here. It reaches the view as a difference between the session's
  // records before and after the answer.
  expect(result.current.org).toMatchObject({ name: "Southwind", network_mode: "block_all" });
});

test("a change is sent although the page is closed right after it", async () => {
  const sent = serve();
  const { result } = await openSettings();
  void result.current.setOrg({ name: "Southwind" });
  // No timer is advanced, so this event alone has to set off the request.
  window.dispatchEvent(new Event("pagehide"));
  await expect.poll(() => sent).toEqual([{ name: "Southwind" }]);
});

test("a refused change goes back to what is stored and leaves a newer one alone", async () => {
  const sent = serve((changes) => "network_mode" in changes);
  const { result, act } = await openSettings();
  await act(async () => {
    const save = result.current.setOrg({ network_mode: "block_all" });
    // The next change is made while this one is on its way.
    vi.advanceTimersByTime(500);
    // The first change has left but its answer can't have been handled yet, as nothing was
    // awaited. This one therefore waits in the shared copies when the refusal comes.
    const rename = result.current.setOrg({ name: "Northwind Trading" });
    expect(await save).toBe(false);
    // On refusal the view goes back to the session's organization, and withWaiting applies the
    // rename again on top.
    expect(result.current.org.name).toBe("Northwind Trading");
    await pause();
    expect(await rename).toBe(true);
  });
  expect(sent).toEqual([{ network_mode: "block_all" }, { name: "Northwind Trading" }]);
  expect(result.current.org).toMatchObject({ name: "Northwind Trading" });
  expect(result.current.org.network_mode).toBeUndefined();
  expect(toasts()).toEqual(["Not like this"]);
});

test("the list of allowed addresses is shown as the service answers it, everywhere", async () => {
  serve();
  const { result, act } = await openSettings();
  const save = result.current.setOrg({ allowed_url_patterns: "a.example\nb.example" });
  expect(result.current.org).toEqual(northwind);
  await act(async () => {
    await pause();
    await save;
  });
  expect(result.current.org.allowed_url_patterns).toBe("a.example\nb.example");
  expect(sessionOrganization()).toEqual(result.current.org);
});

test("answers to earlier changes don't begin onboarding again", async () => {
  serve();
  const { result, act } = await openSettings();
  const ended = { onboarding_completed_at: "2026-09-14T08:30:00Z" };
  await act(async () => {
    const saves = [result.current.setUser({ title: "Writer" }), result.current.setOrg({ name: "Southwind" })];
    // Stands for onboarding that ends while both changes wait. The fake service builds its answers
    // from records without this date, so storing an answer as it is would lose it.
    appQueryClient.setQueryData(meKey, {
      data: { ...ana, ...ended, organization: { ...northwind, ...ended } },
    });
    await pause();
    await Promise.all(saves);
  });
  const user = appQueryClient.getQueryData(meKey)?.data;
  expect(user).toMatchObject({ ...ended, title: "Writer", organization: { ...ended, name: "Southwind" } });
});

test("a failure that nobody waits for is silent, and what was typed stays", async () => {
  serve(() => true);
  const { result, act } = await openSettings();
  await act(async () => {
    const save = result.current.setUser({ timezone: "Europe/Oslo" }, { failSilently: true });
    await pause();
    await save;
  });
  // After a failure sendUser doesn't put the view back, unlike sendOrganization, which returns to
  // the stored record.
  expect(result.current.user.timezone).toBe("Europe/Oslo");
  expect(toasts()).toEqual([]);
});

test("a name that didn't reach the service goes along with the next change, unless a newer one did", async () => {
  const sent: object[] = [];
  const answers: ((answer: Response) => void)[] = [];
  fakeService({
    "PATCH /users/me": async (request: Request) => {
      sent.push(await request.json());
      // Leaves each request open until the test calls its function in answers, so the test decides
      // the order of the answers.
      return new Promise<Response>((answer) => answers.push(answer));
    },
  });
  const { result, act } = await openSettings();
  const save = async (changes: { first_name?: string; last_name?: string; title?: string }) => {
    const saved = result.current.setUser(changes);
    await pause();
    // Wrapped in an object because an async function that returns a promise waits for it; `await
    // save(...)` would then hang until the request is answered.
    return { saved };
  };
  await act(async () => {
    const old = await save({ first_name: "An", last_name: "Berg" });
    const newer = await save({ first_name: "Anna" });
    answers[0]?.(refuse(503));
    expect(await old.saved).toBe(false);
    // Until the second request has arrived, answers[1] is undefined and the optional call would do
    // nothing.
    await expect.poll(() => answers).toHaveLength(2);
    answers[1]?.(Response.json({ data: ana }));
    await newer.saved;
    await save({ title: "Writer" });
    await expect.poll(() => sent).toHaveLength(3);
  });
  // The failed body held "An" and "Berg". first_name had since been sent as "Anna", so only
  // last_name was kept for the next request.
  expect(sent[2]).toEqual({ last_name: "Berg", title: "Writer" });
  // Settles the last request, which would otherwise stay open.
  answers[2]?.(Response.json({ data: ana }));
});
