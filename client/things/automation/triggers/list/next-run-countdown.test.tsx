/*
 * Checks that the countdown's words change as time passes, once with the one-second tick and once
 * with the slow one.
 */
import { expect, test, vi } from "vitest";
import { openView } from "@/client/testing/open-view";
import { NextRunCountdown } from "./next-run-countdown";

// Twenty seconds is one slow tick: 7200 s becomes 7180 s, which is no longer two full hours.
test.each([
  ["in 45s", 45, 1, "in 44s"],
  ["in 2 hours", 2 * 3600, 20, "in 1 hour"],
])("a run %s is counted down", async (words, seconds, passed, later) => {
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
  const nextRunAt = new Date(Date.now() + seconds * 1000).toISOString();
  const screen = await openView(<NextRunCountdown nextRunAt={nextRunAt} />);
  await expect.element(screen.getByText(`Next run ${words}`)).toBeVisible();
  vi.advanceTimersByTime(passed * 1000);
  await expect.element(screen.getByText(`Next run ${later}`)).toBeVisible();
});
