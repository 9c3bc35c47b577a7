/*
 * Checks the step from raw figures to what a chart is drawn from: which parts and series remain,
 * which data keys and colours they get, how ticks are written, and which config entry belongs to
 * an item. Inputs are plain objects and results are compared as values, so nothing is rendered
 * here.
 */
import { expect, test } from "vitest";
import { getChartConfigEntry } from "./chart-config";
import {
  chartSeriesColor,
  formatChartTick,
  prepareStackedBarData,
  toChartSeriesKey,
} from "./stacked-bar-data";

test("a whole shows only the parts that there are, each in its own colour", () => {
  // The zero and the NaN are dropped before the parts are numbered, so Part 3 becomes segment-1
  // with the second colour.
  const values = [3, 0, Number.NaN, 1];
  const segments = values.map((value, index) => ({ label: `Part ${index}`, value }));
  expect(prepareStackedBarData({ segments })).toMatchObject({
    isComposition: true,
    total: 4,
    data: [{ category: "total", "segment-0": 3, "segment-1": 1 }],
    series: [
      { label: "Part 0", color: "var(--color-chart-1)" },
      { label: "Part 3", color: "var(--color-chart-2)" },
    ],
  });
  // Only the 0 and the NaN are left in this slice, so the total is 0 and there is nothing to draw.
  expect(prepareStackedBarData({ segments: segments.slice(1, 3) })).toBeUndefined();
});

test("series whose names differ only in signs stay apart, and apart from the categories", () => {
  const rows = [{ day: "Mon", "a b": "2", "a-b": 3, 会議: 4, 予定: 5 }, { day: "Tue" }];
  const keys = ["a b", "a-b", "会議", "予定", "day"];
  const prepared = prepareStackedBarData({
    data: rows,
    categoryKey: "day",
    series: keys.map((key) => ({ key, label: key })),
  });
  const dataKeys = prepared?.series.map(({ dataKey }) => dataKey) ?? [];
  // Five series and the category make six names: both Japanese keys turn into "s---", so the
  // second becomes "s----3", and the series "day" becomes "day-4".
  expect(new Set([...dataKeys, "day"]).size).toBe(6);
  expect(dataKeys.slice(0, 2)).toEqual(["a-b", "a-b-1"]);
  expect(prepared?.series.map(({ value }) => value)).toEqual([2, 3, 4, 5, 0]);
  expect(prepared?.data[1]).toMatchObject({ day: "Tue", "a-b": 0 });
});

test("keys, colours and ticks take the form that a chart needs", () => {
  expect(["team size", "2024", "_x"].map(toChartSeriesKey)).toEqual(["team-size", "s-2024", "_x"]);
  expect(chartSeriesColor(5)).toBe(chartSeriesColor(0));
  expect([9999, 10_000, -12_345].map(formatChartTick)).toEqual(["9,999", "10K", "-12.3K"]);
});

test("a chart's item finds its entry by its own key first, and never something that isn't configured", () => {
  const config = { chats: { label: "Chats" }, value: { label: "Value" } };
  expect(getChartConfigEntry(config, { key: "chats" }, "value")).toBe(config.chats);
  expect(getChartConfigEntry(config, { payload: { key: "chats" } }, "value")).toBe(config.chats);
  expect(getChartConfigEntry(config, { key: "unknown" }, "value")).toBe(config.value);
  // Plain objects inherit "constructor", so the lookup must count own entries only.
  expect(getChartConfigEntry(config, {}, "constructor")).toBeUndefined();
  expect(getChartConfigEntry(config, "chats", "chats")).toBeUndefined();
});
