/*
 * Checks two pure parts of the list without a page: how runs become rows, and how ticking a state
 * changes the filter, its description and the request.
 */
import { expect, test } from "vitest";
import type { Canvas, CodingAgentBranchState, PullRequestState } from "@/api/types";
import {
  ALL_PR_STATES,
  describeStates,
  type PullRequestsFilters,
  pullRequestsRequest,
  withToggledState,
} from "./pull-request-filters";
import { pullRequestRowId, pullRequestRowState, toPullRequestRows } from "./pull-request-rows";

/**
 * Builds a run with only the fields that the rows read. Keys of pulls are a repository and a
 * branch with a space between, so "acme/web dates" as the first key becomes pull request 1 of
 * acme/web for the branch dates.
 */
function run(
  id: string,
  branch_states: CodingAgentBranchState[],
  pulls: Partial<Record<string, PullRequestState>> = {},
): Canvas {
  return {
    id,
    type: "out",
    agent_execution: { status: "completed", state: { type: "coding_agent", branch_states } },
    attachments: Object.entries(pulls).map(([place, state], index) => {
      const [repo, branch] = place.split(" ");
      const origin_url = `https://github.example/${repo}/pull/${index + 1}`;
      const data = { type: "github_pull_request", branch, state, number: index + 1 };
      return { id: place, data: { type: "external_reference", external_reference: { origin_url, data } } };
    }),
  } as Canvas;
}

const listed = (canvases: Canvas[], states: readonly PullRequestState[]) =>
  toPullRequestRows(canvases, states).map((row) => `${pullRequestRowId(row)} ${pullRequestRowState(row)}`);

test("each branch has a row of its own, which stands as its pull request does", () => {
  const both = run(
    "both",
    [
      { branch: "dates", repo_name: "acme/web", status: "OPEN" },
      { branch: "dates", repo_name: "acme/docs", status: "OPEN" },
      { branch: "new", repo_name: "acme/web", status: "DRAFT" },
      { branch: "unknown", repo_name: "acme/web" },
    ],
    { "acme/web dates": "MERGED", "acme/docs dates": "CLOSED" },
  );
  const plain = { id: "plain", type: "out", agent_execution: { status: "completed" } } as Canvas;
  // Two repositories share the branch dates, so those ids name the repository. The pull request's
  // MERGED wins over the branch's own OPEN, while new has no pull request and keeps its DRAFT. The
  // branch unknown has no state at all and drops out, and plain has no branches.
  const rows = ["both:dates:acme/web MERGED", "both:dates:acme/docs CLOSED", "both:new DRAFT"];
  // A run that moved to the next page meanwhile comes twice.
  expect(listed([both, plain, both], ALL_PR_STATES)).toEqual(rows);
  expect(listed([both], ["MERGED"])).toEqual(rows.slice(0, 1));
});

// Each case gives the states before, the one toggled, the states expected and their description.
// The second arrives at the default set in another order and still expects undefined.
test.each<[PullRequestsFilters["pr_state"], PullRequestState, PullRequestsFilters["pr_state"], string?]>([
  [undefined, "MERGED", ["OPEN", "DRAFT"], "Open, Draft"],
  [["DRAFT", "MERGED"], "OPEN", undefined, "Open, Draft, Merged"],
  [undefined, "CLOSED", ["OPEN", "DRAFT", "MERGED", "CLOSED"]],
  [["OPEN"], "OPEN", []],
])("of the states %j, %s is ticked or no longer: %j", (pr_state, state, expected, label) => {
  const changed = withToggledState({ pr_state }, state);
  expect(changed).toEqual(expected);
  expect(describeStates({ pr_state: changed })).toBe(label);
  const { pr_state: asked } = pullRequestsRequest({ pr_state: changed });
  // An empty list asks for all states, undefined for the three defaults.
  expect(asked).toEqual(expected?.length ? expected : expected ? ALL_PR_STATES : ["OPEN", "DRAFT", "MERGED"]);
});
