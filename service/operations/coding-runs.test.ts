/*
 * Checks how the canvas list reports the branches of coding agents, through a running test
 * service. A shared helper fetches the canvases, pairs each branch with its pull request from the
 * attachments, and flattens the result to one string per branch, which the first two tests
 * compare. The service's clock runs ahead by a shared offset, so a test can let time pass without
 * waiting.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { operations } from "@/api/types";
import { createClock } from "@/shared/clock";
import { branchPullRequestState, findBranchPullRequest } from "@/shared/connections/branch-pull-request";
import { startTestService, type TestService } from "../testing";

let service: TestService;
/**
 * Milliseconds added to the real time. The first test raises it and doesn't put it back, so the
 * tests after it run 61 seconds ahead.
 */
let later = 0;
beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => Date.now() + later) });
});
afterAll(() => service.stop());

type Query = operations["listCanvases"]["parameters"]["query"];

/** Each branch as "repository/branch STATE". */
async function branches(query: Query, person = "user_ana") {
  // The caller's query is spread last, so it can override these defaults.
  const { data } = await service.as(person).GET("/canvas/", {
    params: {
      query: {
        size: 50,
        view: "created",
        agent_execution_type: ["coding_agent"],
        fields: ["attachments"],
        ...query,
      },
    },
  });
  return (data?.data ?? []).flatMap(({ agent_execution, attachments }) =>
    (agent_execution?.state?.branch_states ?? []).map((branch) => {
      const state = branchPullRequestState(findBranchPullRequest(attachments, branch), branch);
      return `${branch.repo_name}/${branch.branch} ${state}`;
    }),
  );
}

test("coding agents' branches are listed with their pull requests, one of which is merged soon", async () => {
  const newest = { sort_by: "created_at", sort_direction: "desc" } as const;
  expect((await branches(newest)).slice(0, 4)).toEqual([
    "northwind/importer/keep-empty-lines OPEN",
    "northwind/website/one-date-format OPEN",
    "northwind/handbook/one-date-format DRAFT",
    "northwind/status-page/late-deliveries OPEN",
  ]);
  later += 61_000;
  expect((await branches(newest))[0]).toBe("northwind/importer/keep-empty-lines MERGED");
  expect((await branches({ ...newest, pr_state: ["OPEN"] }))[0]).toBe(
    "northwind/website/one-date-format OPEN",
  );
});

test("they can be narrowed to a state and sorted by it", async () => {
  const stateOf = (branch: string) => branch.split(" ")[1];
  const closed = await branches({ pr_state: ["CLOSED"] });
  // Comparing sets also fails when no branch is closed, since an empty set differs from one
  // holding CLOSED.
  expect(new Set(closed.map(stateOf))).toEqual(new Set(["CLOSED"]));
  const sorted = await branches({
    pr_state: ["MERGED", "CLOSED"],
    sort_by: "pr_state",
    sort_direction: "desc",
  });
  // With two closed branches this compares three entries: both closed ones in the same order, then
  // the first merged one.
  expect(sorted.map(stateOf).slice(0, closed.length + 1)).toEqual([...closed.map(stateOf), "MERGED"]);
});

test("other lists hold no attachments, and other canvases are no runs", async () => {
  const { data } = await service.as("user_ana").GET("/canvas/", { params: { query: { size: 200 } } });
  expect(data?.data.every(({ attachments }) => attachments === undefined)).toBe(true);
  const runs = await service
    .as("user_ana")
    .GET("/canvas/", { params: { query: { size: 200, agent_execution_type: ["coding_agent"] } } });
  expect(new Set(runs.data?.data.map(({ canvas_type }) => canvas_type))).toEqual(
    new Set(["korvel_coding_agent_run"]),
  );
});
