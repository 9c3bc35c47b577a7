import type { AgentExecution, AgentRunStatus, CodingAgentBranchState, PullRequestState } from "@/api/types";
import { branchPullRequestState, findBranchPullRequest } from "@/shared/connections/branch-pull-request";
import type { ServiceContext } from "../context";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { attachedThing, attachmentsOf } from "./canvas-attachments";
import { userOf } from "./people";

/** What a coding agent did for somebody. Its pull requests are attached to the run's canvas. */
interface CodingRunRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly invoked_by: string;
  readonly status: AgentRunStatus;
  readonly created_at: string;
  readonly branches: readonly CodingAgentBranchState[];
}

export const codingRuns = collection<CodingRunRecord>("coding-runs");

const runsOfCanvas = lookup(codingRuns, ({ canvas_id }) => canvas_id);

export function codingRunOf(store: Store, canvasId: string): CodingRunRecord | undefined {
  return runsOfCanvas(store, canvasId)[0];
}

/** What a coding agent's run is called among all that agents do. */
const EXECUTION_TYPE = "coding_agent";

export function codingExecution(service: ServiceContext, canvasId: string): AgentExecution | undefined {
  const run = codingRunOf(service.store, canvasId);
  if (!run) return undefined;
  const { status, created_at, invoked_by, branches } = run;
  return {
    status,
    created_at,
    status_changed_at: created_at,
    invoked_by_user: userOf(service, invoked_by),
    state: { type: EXECUTION_TYPE, branch_states: [...branches] },
  };
}

interface CodingFilters {
  readonly agent_execution_type?: readonly string[];
  readonly pr_state?: readonly PullRequestState[];
}

/** Whether a coding agent worked for a canvas, on a branch that stands so. Without a filter every canvas fits. */
export function fitsCodingFilters(
  service: ServiceContext,
  canvasId: string,
  { agent_execution_type: types, pr_state: wanted }: CodingFilters,
): boolean {
  if (!types && !wanted) return true;
  if (runsOfCanvas(service.store, canvasId).length === 0) return false;
  if (types && !types.includes(EXECUTION_TYPE)) return false;
  return !wanted || pullRequestStates(service, canvasId).some((state) => wanted.includes(state));
}

const PROGRESS: readonly PullRequestState[] = ["DRAFT", "OPEN", "MERGED", "CLOSED"];

/** How far a canvas's pull requests have come: by the one that is least far. */
export function pullRequestProgress(service: ServiceContext, canvasId: string): number {
  const steps = pullRequestStates(service, canvasId).map((state) => PROGRESS.indexOf(state));
  return Math.min(PROGRESS.length, ...steps);
}

function pullRequestStates(service: ServiceContext, canvasId: string): PullRequestState[] {
  const attached = attachmentsOf(service.store, canvasId).map((attachment) => ({
    data: attachedThing(service, attachment),
  }));
  return runsOfCanvas(service.store, canvasId).flatMap(({ branches }) =>
    branches.flatMap(
      (branch) => branchPullRequestState(findBranchPullRequest(attached, branch), branch) ?? [],
    ),
  );
}
