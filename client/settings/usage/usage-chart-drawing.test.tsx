/*
 * Checks in a real browser that the chart's tooltip disappears when its rows are replaced under a
 * pointer that doesn't move.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { openView } from "@/client/testing/open-view";
import { UsageChartDrawing } from "./usage-chart-drawing";
import type { UsageRow } from "./usage-data";

/**
 * `day` needs two digits, as it goes into the ISO date without padding.
 */
const dayOf = (day: number): UsageRow => ({
  bucket_start: `2026-12-${day}T12:00:00.000Z`,
  agents_credits: day,
  chats_credits: 0,
  coding_credits: 0,
  audio_credits: 0,
  video_credits: 0,
});
/**
 * The pointer lands in the middle, on the fifth of these nine days: Dec 14.
 */
const days = [10, 11, 12, 13, 14, 15, 16, 17, 18].map(dayOf);

const chartOf = (rows: readonly UsageRow[]) => (
  <div style={{ width: 600 }}>
    <UsageChartDrawing rows={rows} bucket="day" isGrowing={false} onGrown={() => {}} />
  </div>
);

test("a pointer that rests while the period changes isn't told of another day's credits", async () => {
  const screen = await openView(chartOf(days));
  await userEvent.hover(screen.getByRole("figure", { name: /Credits used/ }));
  await expect.element(screen.getByText("Dec 14, 2026")).toBeVisible();
  await screen.rerender(chartOf(days.slice(0, 3)));
  await expect.element(screen.getByText("Dec 14, 2026")).not.toBeInTheDocument();
  // Dec 12 is the last day left, and the tooltip mustn't jump there either.
  expect(screen.getByText("Dec 12, 2026").elements()).toEqual([]);
});
