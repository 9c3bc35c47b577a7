/*
 * Checks the wording of amounts, shares, models and executions, and which segments a bar gets in
 * which colour. All of it is plain functions, so neither a browser nor a service is needed.
 */
import { expect, test } from "vitest";
import type { ExecutionUsage } from "@/api/types";
import {
  executionLabel,
  formatCredits,
  formatCreditTotal,
  formatUsagePercent,
  humanizeModelId,
} from "./usage-formats";
import { organizationCreditSegments, usageSegments } from "./usage-segments";

test("amounts, shares and models without a name are told in words", () => {
  // From 1 on two decimals are kept, below that four: 0.123456 becomes 0.1235.
  const credits = [1500.256, "2.5", 0.123456, 0, "soon"].map(formatCredits);
  expect(credits).toEqual(["1,500.26", "2.5", "0.1235", "0", "—"]);
  // 9,999 is the last whole number written out; 10,000 is the first in compact form.
  const totals = [9999, 10_000, 12_500, 3_000_000, Number.NaN].map(formatCreditTotal);
  expect(totals).toEqual(["9,999", "10K", "12.5K", "3M", "—"]);
  // Below 10 one decimal stays, from 10 on shares are rounded, and a share above 100 isn't capped.
  const shares = [-3, 0, 7.5, 10.4, 120].map(formatUsagePercent);
  expect(shares).toEqual(["0%", "0%", "7.5%", "10%", "120%"]);
  const models = ["gpt-4o-mini", "fjord-scholar-2", null].map(humanizeModelId);
  expect(models).toEqual(["GPT 4o Mini", "Fjord Scholar 2", "Unattributed LLM usage"]);
});

test.each<[Partial<ExecutionUsage>, string]>([
  [{ agent: "code_review", is_main_chat: true }, "Code review"],
  [{ is_main_chat: true, title: "Launch" }, "Main chat"],
  [{}, "Subagent"],
  [{ title: "mcp_linear" }, "MCP linear subagent"],
  [{ title: "web_research" }, "Web research subagent"],
])("an execution of %o is called %s", (execution, label) => {
  // The case is spread last, so it overrides the defaults.
  expect(executionLabel({ chat_id: "one", is_main_chat: false, credits: 1, ...execution })).toBe(label);
});

test("a part of the bar keeps the colour of its row when others cost nothing", () => {
  // The second model costs nothing and drops out, yet m2 keeps colour 3. The colours repeat after
  // five, so m5 at index 5 gets colour 1 and the video at index 6 gets colour 2.
  const models = [5, 0, "2", 1, 1, 3].map((credits, index) => ({ model: `m${index}`, credits }));
  const additional_usage = [{ type: "video_gen", label: "Video generation", credits: 4 }];
  const segments = usageSegments({ models, additional_usage }, (id) => id ?? "");
  expect(segments.map(({ label, color }) => `${label} ${color?.match(/\d/)}`)).toEqual([
    "m0 1",
    "m2 3",
    "m3 4",
    "m4 5",
    "m5 1",
    "Video generation 2",
  ]);
});

// 80 lies between the limits of 75 and 90. At 100 the empty remainder is dropped, and without
// granted credits there is no bar at all.
test.each([
  [{ totalUsed: 80, totalGranted: 100, creditBalance: 20, pct: 80 }, ["Used amber", "Remaining color-mix"]],
  [{ totalUsed: 100, totalGranted: 100, creditBalance: 0, pct: 100 }, ["Used destructive"]],
  [{ totalUsed: 5, totalGranted: 0, creditBalance: 0, pct: 0 }, []],
])("of %o the organisation's bar shows %o", (credits, shown) => {
  const segments = organizationCreditSegments({ hasUsageData: true, ...credits });
  expect(
    segments.map(({ label, color }) => `${label} ${color?.match(/amber|destructive|color-mix/)}`),
  ).toEqual(shown);
});
