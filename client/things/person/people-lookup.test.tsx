/*
 * Tests how people are searched for and how people and groups are drawn. The search test runs the
 * hook against a fake service with faked timeouts, so that it decides itself when the typing pause
 * is over. The drawing tests render one component and then change its props in place.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { afterEach, expect, test, vi } from "vitest";
import { render, renderHook } from "vitest-browser-react";
import { usePeopleSearch } from "@/client/core/queries/use-people-search";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";
import { fakeService } from "@/client/testing/fake-service";

// Puts the real timers back even when a test fails halfway, so that the later tests don't wait on
// a stopped clock.
afterEach(() => {
  vi.useRealTimers();
});

test("while somebody types, the people found last stay, and one request asks for the finished word", async () => {
  const service = fakeService({
    "GET /users": (request: Request) => {
      // The found person's id repeats the query, so a result tells which request it came from. A
      // request without a query finds "everyone".
      const text = new URL(request.url).searchParams.get("query") ?? "everyone";
      return Response.json({ data: [{ id: text }], page_info: { end_cursor: null, has_next_page: false } });
    },
  });
  // Only the timeouts are faked; the rest of the clock stays real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const { result, rerender } = await renderHook((text?: string) => usePeopleSearch(text ?? ""), {
    wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
  });
  // Advancing by zero runs what is already due and lets pending promises settle, without using up
  // the typing pause.
  const found = async () => {
    await vi.advanceTimersByTimeAsync(0);
    return result.current.users.data?.data.map(({ id }) => id);
  };
  await expect.poll(found).toEqual(["everyone"]);
  expect(result.current).toMatchObject({ isSearching: false, hasEarlierResults: false });

  // Each text comes 100 ms after the one before and starts the pause anew. After " ana " 100 ms
  // have passed and "everyone" still stands; 50 ms more bring the answer. The spaces must be gone
  // from the query, as the id is expected to be "ana".
  for (const text of [" a", " an", " ana "]) {
    await rerender(text);
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(await found()).toEqual(["everyone"]);
  expect(result.current).toMatchObject({ isSearching: true, hasEarlierResults: true });
  await vi.advanceTimersByTimeAsync(50);
  await expect.poll(found).toEqual(["ana"]);
  expect(result.current).toMatchObject({ isSearching: false, hasEarlierResults: false });
  // One request for the empty text and one for "ana"; " a" and " an" must not have asked.
  expect(service.asked()).toEqual(["GET /users", "GET /users"]);
});

test("a group is drawn by its picture, icon or emoji, in this order", async () => {
  const { container, rerender } = await render(<GroupIcon icon="IconBell2" iconUrl="/logo.png" />);
  // The picture wins although an icon is given too, and its empty alt keeps it out of the
  // accessible content.
  expect(container.querySelector("img")?.alt).toBe("");
  await rerender(<GroupIcon icon="🛠️" />);
  expect(container.textContent).toBe("🛠️");
  // An empty icon must still draw something, here an svg.
  await rerender(<GroupIcon icon="" />);
  expect(container.querySelector("svg")).not.toBeNull();
});

test("a bot's technical address isn't shown", async () => {
  const bot = { id: "bot", full_name: "Triage", email: "bot-1@example.com", type: "bot" as const };
  const { container, rerender } = await render(<UserAvatarLabel user={bot} showEmail />);
  // The first T is the initial in the avatar; the name follows and no address after it.
  expect(container.textContent).toBe("TTriage");
  // The same record as a user does show the address, so it is the type that hides it, not the form
  // of the address.
  await rerender(<UserAvatarLabel user={{ ...bot, type: "user" }} showEmail />);
  expect(container.textContent).toContain("bot-1@example.com");
});
