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
  const rows = canvases.flatMap((canvas) =>
    branchStatesOf(canvas).map((branchState): PullRequestRow => ({ canvas, branchState })),
  );
  const shown = states.length === 0 ? rows : rows.filter((row) => isInStates(row, states));
  // A run comes twice when another one began between two pages.
  return [...new Map(shown.map((row) => [pullRequestRowId(row), row])).values()];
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

function isInStates(row: PullRequestRow, states: readonly PullRequestState[]): boolean {
  const state = pullRequestRowState(row);
  return state !== undefined && states.includes(state);
}
