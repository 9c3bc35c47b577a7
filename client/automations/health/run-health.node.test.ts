/*
 * Checks the health figures and the strip's labels against runs built with fixed times, so no
 * result hangs on the clock. The first table compares just the fields it names, because
 * toMatchObject ignores the others. The second goes through single statuses, including a run with
 * no record.
 */
import { expect, test } from "vitest";
import type { AgentExecution, AgentRunStatus } from "@/api/types";
import type { BlueprintRun } from "@/client/automations/runs/run-status";
import { computeAgentRunHealth, toRunStripState } from "./run-health";

const START = "2027-03-12T09:00:00.000Z";
const after = (seconds: number) => new Date(Date.parse(START) + seconds * 1000).toISOString();

let count = 0;
/**
 * A status of null gives a run without an execution record, whose duration then comes from
 * updated_at: 30 seconds after the start, hence 30_000 in the table. With a record the end is
 * status_changed_at, 10 seconds in unless told otherwise.
 */
function run(status: AgentRunStatus | null, seconds = 10): BlueprintRun {
  const execution: AgentExecution | null = status && {
    status,
    created_at: START,
    status_changed_at: after(seconds),
  };
  return {
    id: `memo_${++count}`,
    type: "out",
    created_at: START,
    updated_at: after(30),
    agent_execution: execution,
  };
}
const times = (amount: number, status: AgentRunStatus | null) =>
  Array.from({ length: amount }, () => run(status));

// In the retry case 2 of 3 finished runs succeeded, 66.67 rounded to 67, and the retrying one
// counts as active. In the last case the window of 20 cuts off the five failures; counting all 25
// would give 80.
test.each([
  ["nothing", [], { windowSize: 0, successRate: null, avgDurationMs: null }],
  ["running runs", times(3, "running"), { windowSize: 3, successRate: null, activeCount: 3 }],
  [
    "a retry",
    [...times(2, "completed"), run("error_retrying"), run("error_failed")],
    { successRate: 67, finishedCount: 3, activeCount: 1 },
  ],
  ["a cancelled run", [run("cancelled"), run("completed")], { windowSize: 2, finishedCount: 1 }],
  ["a run without a record", [run(null)], { successRate: 100, avgDurationMs: 30_000 }],
  [
    "a run that took no time",
    [run("completed", 0)],
    { successRate: 100, avgDurationMs: null, durationEvents: [] },
  ],
  ["more runs than count", [...times(20, "completed"), ...times(5, "error_failed")], { successRate: 100 }],
])("the health of %s", (_what, runs, health) => {
  expect(computeAgentRunHealth(runs)).toMatchObject(health);
});

test.each([
  ["completed", "Succeeded"],
  ["error_failed", "Failed"],
  ["error_retrying", "Running"],
  ["cancelled", "Cancelled"],
  [null, "Unknown"],
] as const)("a run that is %s is marked as %s", (status, label) => {
  expect(toRunStripState(run(status)).label).toBe(label);
});
