/*
 * Pins down how durations are written and how an incomplete sort order is handled.
 */
import { expect, test } from "vitest";
import { HOUR_MS } from "@/shared/durations";
import { formatCompactDuration, formatElapsedTime } from "./run-duration";
import { runsRequest } from "./run-filters";

// The last row shows the difference: 3,905 seconds are 1 h 5 min 5 s, and the compact form drops
// the seconds.
test.each([
  [400, "1s", "0:00"],
  [12_000, "12s", "0:12"],
  [200_000, "3m 20s", "3:20"],
  [HOUR_MS, "1h", "1:00:00"],
  [3_905_000, "1h 5m", "1:05:05"],
])("%d ms read %s, and %s in a column", (ms, compact, elapsed) => {
  expect([formatCompactDuration(ms), formatElapsedTime(0, ms)]).toEqual([compact, elapsed]);
});

test("half an order in an address leaves the newest runs first", () => {
  // A sort field without a direction is ignored as a whole.
  expect(runsRequest("memo_1", { sort_by: "title" })).toMatchObject({
    view: "all",
    sort_by: "created_at",
    sort_direction: "desc",
  });
});
