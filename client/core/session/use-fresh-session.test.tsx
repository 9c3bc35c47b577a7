/*
 * Checks useFreshSession when answers arrive out of order: three rounds of changes are asked
 * about, and the test decides when each request is answered. The hook runs on the app's own query
 * client, filled beforehand, because it asks nothing while no user is known.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { afterEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { CurrentUser } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { appQueryClient } from "@/client/core/api/queries";
import { fakeService } from "@/client/testing/fake-service";
import { useFreshSession } from "./use-fresh-session";
import { currentUserQuery } from "./user-identity";

afterEach(() => {
  vi.useRealTimers();
});

test("of several changes at a slow service the last is shown, and asked for no more than once each", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const ana = { id: "user_ana", title: "Writer" } as CurrentUser;
  const answers: ((title: string) => void)[] = [];
  const { requests } = fakeService({
    "GET /users/me": () =>
      new Promise<Response>((resolve) => {
        answers.push((title) => resolve(Response.json({ data: { ...ana, title } })));
      }),
  });
  appQueryClient.setQueryData(currentUserQuery.queryKey, { data: ana });
  await renderHook(useFreshSession, {
    wrapper: ({ children }) => <QueryClientProvider client={appQueryClient}>{children}</QueryClientProvider>,
  });
  const title = () => appQueryClient.getQueryData(currentUserQuery.queryKey)?.data.title;

  for (const count of [1, 2, 3]) {
    appEvents.emit("user-changed");
    // The second event replaces the timer of the first, so each round sends one request.
    appEvents.emit("user-changed");
    await vi.advanceTimersByTimeAsync(0);
    await expect.poll(() => answers).toHaveLength(count);
  }
  // Three questions are out by now, so the first answer is outdated and dropped.
  answers[0]?.("Editor");
  answers[2]?.("Head of Product");
  await expect.poll(title).toBe("Head of Product");
  answers[1]?.("Designer");
  // Longer than the 500 ms wait before a repeated question, so one wrongly planned would show up
  // in the request count.
  await vi.advanceTimersByTimeAsync(1000);
  expect(title()).toBe("Head of Product");
  expect(requests).toHaveLength(3);
});
