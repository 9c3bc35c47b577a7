import type { Canvas, CodingAgentBranchState, PullRequestState } from "@/api/types";
import { branchPullRequestState, findBranchPullRequest } from "@/shared/connections/branch-pull-request";

/** A branch that a coding agent worked on, with the canvas of its run. */
export interface PullRequestRow {
  readonly canvas: Canvas;
  readonly branchState: CodingAgentBranchState;
}

/** The branches of all runs, of which those stay that stand in one of the states. */
export function toPullRequestRows(
  canvases: readonly Canvas[],
  states: readonly PullRequestState[],
): readonly PullRequestRow[] {
  // A run comes twice when another one began between two pages.
  const rows = new Map<string, PullRequestRow>();
  for (const { id, row, state } of canvases.flatMap(describeBranches)) {
    if (states.length === 0 || (state && states.includes(state))) rows.set(id, row);
  }
  return [...rows.values()];
}

interface DescribedBranch {
  readonly id: string;
  readonly row: PullRequestRow;
  readonly state: PullRequestState | undefined;
}

/** The list is asked for every few seconds, and nearly all of its records stay the same objects. */
const described = new WeakMap<Canvas, readonly DescribedBranch[]>();

function describeBranches(canvas: Canvas): readonly DescribedBranch[] {
  const known = described.get(canvas);
  if (known) return known;
  const branches = branchStatesOf(canvas).map((branchState): DescribedBranch => {
    const row = { canvas, branchState };
    return { id: pullRequestRowId(row), row, state: pullRequestRowState(row) };
  });
  described.set(canvas, branches);
  return branches;
}

/** Names the repository too where a run uses one branch name in several. */
export function pullRequestRowId({ canvas, branchState: { branch, repo_name } }: PullRequestRow): string {
  const isShared = branchStatesOf(canvas).filter((other) => other.branch === branch).length > 1;
  return [canvas.id, branch, ...(isShared ? [repo_name] : [])].join(":");
}

export function pullRequestOf({ canvas, branchState }: PullRequestRow) {
  return findBranchPullRequest(canvas.attachments, branchState);
}

export function pullRequestRowState(row: PullRequestRow): PullRequestState | undefined {
  return branchPullRequestState(pullRequestOf(row), row.branchState);
}

function branchStatesOf({ agent_execution }: Canvas): readonly CodingAgentBranchState[] {
  const state = agent_execution?.state;
  return (state?.type === "coding_agent" && state.branch_states) || [];
}
