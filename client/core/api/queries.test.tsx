/*
 * Runs the query hooks, the mutation hook and the plain client against a faked service, and judges
 * them by what a hook shows and by the requests that went out. The hooks and the direct cache
 * calls work on the same `appQueryClient`, so a write or an invalidation made beside a hook
 * reaches its data. Tests about timing hold an answer back in `held`, change `stored` or the cache
 * meanwhile, and then let it go. Such an answer is built before the wait, so it arrives late with
 * the old state.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { beforeEach, expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { PageInfo, User } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { apiClient } from "./api-client";
import { appEvents } from "./app-events";
import { apiQueryOptions, appQueryClient, useApiInfiniteQuery, useApiMutation, useApiQuery } from "./queries";

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={appQueryClient}>{children}</QueryClientProvider>
);

// The client lives as long as the module, and several tests read the same `/users` key. An answer
// left over from one test would show in the next and upset its request count.
beforeEach(() => appQueryClient.clear());

test("a list read page by page and its plain answer don't overwrite each other, and both go stale by path", async () => {
  // Without a cursor this gives `first` and promises more; with `after=second` it gives `second`
  // and ends the list. A request that lost its cursor would get `first` again.
  const page = (after: string | null) => ({
    data: [{ id: after ?? "first" }],
    page_info: { end_cursor: "second", has_next_page: after === null },
  });
  const service = fakeService({
    "GET /users": (request: Request) => Response.json(page(new URL(request.url).searchParams.get("after"))),
  });
  const { result, act } = await renderHook(
    () => ({
      plain: useApiQuery("get", "/users", { params: { query: { size: 5 } } }),
      paged: useApiInfiniteQuery("get", "/users", { params: { query: { size: 5 } } }),
    }),
    { wrapper },
  );
  await expect.poll(() => result.current.paged.hasNextPage).toBe(true);
  await act(() => result.current.paged.fetchNextPage());
  await expect.poll(() => result.current.paged.data?.pages.length).toBe(2);
  expect(result.current.paged.hasNextPage).toBe(false);
  expect(result.current.paged.data?.pages[1]?.data[0]?.id).toBe("second");
  expect(result.current.plain.data?.data[0]?.id).toBe("first");
  // The null cursor of the first page is sent as no parameter, so the first two requests look
  // alike and their order doesn't matter here.
  expect(service.requests.map(({ url }) => new URL(url).search)).toEqual([
    "?size=5",
    "?size=5",
    "?size=5&after=second",
  ]);

  // These two elements begin both keys. The plain list is read once more and the paged one page by
  // page, which makes 3 + 1 + 2 = 6 requests. The promise waits for those reads, so the count
  // needs no polling.
  await act(() => appQueryClient.invalidateQueries({ queryKey: ["get", "/users"] }));
  expect(service.requests).toHaveLength(6);
});

test("whoever comes back from another window beside it sees what changed there, a press in a frame is no return", async () => {
  const service = fakeService({ "GET /users": { data: [], page_info: {} } });
  const { result } = await renderHook(() => useApiQuery("get", "/users"), { wrapper });
  await expect.poll(() => result.current.isSuccess).toBe(true);
  const come = () => {
    window.dispatchEvent(new Event("blur"));
    window.dispatchEvent(new Event("focus"));
  };
  // A frame takes the focus only once it is in the document. While it has it, the same blur and
  // focus events must not lead to a second request.
  const frame = document.body.appendChild(document.createElement("iframe"));
  frame.focus();
  come();
  frame.remove();
  expect(service.requests).toHaveLength(1);
  come();
  await expect.poll(() => service.requests.length).toBe(2);
});

test("what changes while it is read for the first time shows, and the read is repeated once", async () => {
  let stored = "before";
  const held: (() => void)[] = [];
  const service = fakeService({
    "GET /users": async () => {
      const answer = Response.json({ data: [{ id: stored }], page_info: {} });
      // Holds the first request only: the repeated one finds `held` filled and is answered at
      // once.
      if (held.length === 0) await new Promise<void>((answerNow) => held.push(answerNow));
      return answer;
    },
  });
  const { result, act } = await renderHook(() => useApiQuery("get", "/users"), { wrapper });
  await expect.poll(() => held.length).toBe(1);

  stored = "after";
  // A query without data isn't cancelled by an invalidation but joins the read under way, and that
  // one brings `before`. So one more read has to follow, and one for both calls, not one for each.
  const noticed = ["one", "another"].map(() =>
    appQueryClient.invalidateQueries({ queryKey: ["get", "/users"] }),
  );
  held[0]?.();
  await act(() => Promise.all(noticed));

  await expect.poll(() => result.current.data?.data[0]?.id).toBe("after");
  expect(service.requests).toHaveLength(2);
});

test("what the service has saved while an older answer was on its way stays in view", async () => {
  const answer = (id: string) => ({ data: [{ id }], page_info: {} });
  let stored = "before";
  const held: (() => void)[] = [];
  const service = fakeService({
    "GET /users": async () => {
      const answered = Response.json(answer(stored));
      // The first request fills the list, the second is the late one, and the third must get
      // through to bring the new state.
      if (service.requests.length === 2) await new Promise<void>((answerNow) => held.push(answerNow));
      return answered;
    },
  });
  // Keeps the value of every render, since a short flash of the old answer would be gone before a
  // poll could see it.
  const shown: (string | undefined)[] = [];
  const { result } = await renderHook(
    () => {
      const { data, isFetching } = useApiQuery("get", "/users");
      shown.push(data?.data[0]?.id);
      return { isFetching };
    },
    { wrapper },
  );
  await expect.poll(() => shown.at(-1)).toBe("before");
  const { queryKey } = apiQueryOptions("get", "/users");
  // Not awaited: the promise would wait for the held answer, which is released only further down.
  void appQueryClient.invalidateQueries({ queryKey });
  await expect.poll(() => held.length).toBe(1);

  stored = "after";
  appQueryClient.setQueryData(
    queryKey,
    (known) => known && { ...known, data: [{ ...known.data[0], id: stored } as User] },
  );
  held[0]?.();
  await expect.poll(() => result.current.isFetching).toBe(false);
  // Looks at every render from the first `after` on. If there were none, `indexOf` would give -1
  // and leave just the last render, which the next line then finds wrong.
  expect(shown.slice(shown.indexOf("after"))).not.toContain("before");
  expect(shown.at(-1)).toBe("after");
  expect(service.requests).toHaveLength(3);
});

test("what is saved while a list is read for the first time shows in it", async () => {
  let stored = "before";
  const held: (() => void)[] = [];
  fakeService({
    "GET /users": async () => {
      const answer = Response.json({ data: [{ id: stored }], page_info: {} });
      if (held.length === 0) await new Promise<void>((answerNow) => held.push(answerNow));
      return answer;
    },
  });
  const { result } = await renderHook(() => useApiQuery("get", "/users"), { wrapper });
  await expect.poll(() => held.length).toBe(1);
  stored = "after";
  // Nothing is cached yet, so the updater returns undefined and writes no data. The call alone
  // must make the held answer count as outdated, for only a second read can bring `after`.
  appQueryClient.setQueryData(apiQueryOptions("get", "/users").queryKey, (known) => known);
  held[0]?.();
  await expect.poll(() => result.current.data?.data[0]?.id).toBe("after");
});

test("a list in which others have changed something is read again when it opens, also after an own change", async () => {
  const list = (...names: string[]) => ({
    data: names.map((id) => ({ id }) as User),
    page_info: {} as PageInfo,
  });
  fakeService({ "GET /users": list("mine", "theirs") });
  const { queryKey } = apiQueryOptions("get", "/users");
  appQueryClient.setQueryData(queryKey, list("old"));
  // No view is open, so this only marks the list as stale and reads nothing.
  await appQueryClient.invalidateQueries({ queryKey });
  // A plain write would clear that mark, and with an endless `staleTime` the view would then stay
  // at one record. Two records show that the list was read again.
  appQueryClient.setQueryData(queryKey, list("mine"));
  const { result } = await renderHook(() => useApiQuery("get", "/users", {}, { staleTime: Infinity }), {
    wrapper,
  });
  await expect.poll(() => result.current.data?.data).toHaveLength(2);
});

// Each row has a name, an answer and the expected `detail`. The last two bodies hold no error of
// the service, so `detail` is null, yet the change must fail and keep the status.
test.each([
  ["an error of the service", () => refuse(403, "Only admins can do this"), "Only admins can do this"],
  ["a page in place of an answer", () => new Response("<h1>Bad gateway</h1>", { status: 502 }), null],
  ["nothing at all", () => new Response(null, { status: 500 }), null],
])("a change refused with %s fails", async (_, answer, detail) => {
  fakeService({ "POST /auth/logout": answer });
  const { result, act } = await renderHook(() => useApiMutation("post", "/auth/logout"), { wrapper });
  // The rejection is swallowed here because the error is read from the hook's state afterwards.
  await act(() => result.current.mutateAsync().catch(() => {}));
  await expect.poll(() => result.current.error).toMatchObject({ detail, status_code: answer().status });
});

test("refused sessions and versions are told to the window, once an answer", async () => {
  const heard: string[] = [];
  // `on` returns the function that ends the listening; they are collected so that no listener
  // outlives the test.
  const ends = (["sign-out", "force-upgrade"] as const).map((name) =>
    appEvents.on(name, () => heard.push(name)),
  );
  fakeService({ "GET /users/me": () => refuse(401), "GET /features": () => refuse(418) });
  await apiClient.GET("/users/me");
  await apiClient.GET("/features");
  for (const end of ends) end();
  expect(heard).toEqual(["sign-out", "force-upgrade"]);
});

test("an id from outside can't choose another path", async () => {
  const service = fakeService();
  // Slashes, the question mark and the equals sign are encoded, so the whole id stays one segment
  // of the path.
  await apiClient.GET("/chats/{chat_id}", { params: { path: { chat_id: "../users/me?x=1" } } });
  expect(new URL(service.requests[0]?.url ?? "").pathname).toBe("/api/chats/..%2Fusers%2Fme%3Fx%3D1");
  // Encoding leaves `..` as it is, and a URL parser would resolve it to the parent path. It has to
  // be rejected before anything is sent, so the count stays at one.
  const traversal = apiClient.GET("/chats/{chat_id}", { params: { path: { chat_id: ".." } } });
  await expect(traversal).rejects.toThrow(TypeError);
  expect(service.requests).toHaveLength(1);
});
