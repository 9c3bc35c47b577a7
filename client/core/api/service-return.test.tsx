/*
 * Plays an outage from the first failed reads to the service's return, with two lists on one page:
 * one that couldn't be reached and one that was refused. The fake clock drives the looks for the
 * service, and swapping the fake's answers midway brings it back. The page's text shows what was
 * read again, and the record of requests shows what was left alone.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeService, refuse, unreachable } from "@/client/testing/fake-service";
import { appQueryClient, useApiQuery } from "./queries";
import { followServiceReturn } from "./service-return";

/**
 * These names are both the keys of the fake's answers and the entries that `asked()` lists.
 */
const [FEATURES, FOLDERS, GROUPS] = ["GET /features", "GET /folders", "GET /groups"];

afterEach(() => {
  vi.useRealTimers();
  appQueryClient.clear();
});

function Lists() {
  const folders = useApiQuery("get", "/folders");
  const groups = useApiQuery("get", "/groups");
  return <p>{`folders ${folders.status}, groups ${groups.status}`}</p>;
}

test("a page shows what it couldn't read as soon as the service is back, and asks no more for what was refused", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const service = fakeService({
    [FEATURES]: unreachable,
    [FOLDERS]: unreachable,
    [GROUPS]: () => refuse(403),
  });
  // Must run before the lists are rendered: it learns of the outage from the error events of the
  // cache and would miss earlier ones.
  const end = followServiceReturn();
  const screen = await render(
    <QueryClientProvider client={appQueryClient}>
      <Lists />
    </QueryClientProvider>,
  );
  await expect.element(screen.getByText("folders error, groups error")).toBeVisible();
  vi.advanceTimersByTime(1000);
  await expect.poll(() => service.asked().filter((name) => name === FEATURES)).toHaveLength(1);

  Object.assign(service.answers, { [FEATURES]: {}, [FOLDERS]: { data: [] } });
  await expect
    .poll(() => {
      // The next timer is set only after a look has failed, so one jump could come too early. Each
      // poll moves the clock on until a look succeeds.
      vi.advanceTimersByTime(1000);
      return screen.container.textContent;
    })
    .toBe("folders success, groups error");
  // A 403 is neither an absent service nor a 401, so the predicate for reading again passes it
  // over.
  expect(service.asked().filter((name) => name === GROUPS)).toHaveLength(1);
  end();
});
