import type { PullRequestState, SortDirection } from "@/api/types";
import type { ApiParameters } from "@/client/core/api/operations";
import { toggled } from "@/client/kit/filters/selections";
import type { SortOption } from "@/client/kit/table/sort-options";
import { pullRequestListSearchValues } from "./pull-request-search-values";
import { pullRequestStateLabel } from "./pull-request-state";

/** What the page of the pull requests says in its address. */
export interface PullRequestsFilters {
  /** Without it the states of `DEFAULT_PR_STATES`. An empty list stands for all. */
  readonly pr_state?: readonly PullRequestState[] | undefined;
  readonly sort_by?: (typeof pullRequestListSearchValues.sort_by)[number] | undefined;
  readonly sort_direction?: SortDirection | undefined;
  readonly created_at_from?: string | undefined;
  readonly created_at_to?: string | undefined;
  readonly view?: (typeof pullRequestListSearchValues.view)[number] | undefined;
}

export const ALL_PR_STATES: readonly PullRequestState[] = pullRequestListSearchValues.pr_state;

/** What was given up is of no interest. What was merged stays in sight, so that people see it happen. */
export const DEFAULT_PR_STATES: readonly PullRequestState[] = ["OPEN", "DRAFT", "MERGED"];

export const PR_STATE_OPTIONS = ALL_PR_STATES.map((value) => ({
  value,
  label: pullRequestStateLabel(value),
}));

/** The first is the list's own order, for which nothing stands in the address. */
export const PR_SORT_OPTIONS = [
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "oldest", label: "Oldest first", sort_by: "created_at", sort_direction: "asc" },
  { id: "updated", label: "Last updated", sort_by: "updated_at", sort_direction: "desc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
  { id: "name-desc", label: "Name Z-A", sort_by: "title", sort_direction: "desc" },
] as const satisfies readonly SortOption[];

export const PR_VIEW_OPTIONS = [
  { id: "anyone", label: "Anyone", buttonLabel: "Created by anyone", value: "all" },
  { id: "mine", label: "Me", buttonLabel: "Created by me", value: "created" },
] as const;

export function listedStates({ pr_state }: PullRequestsFilters): readonly PullRequestState[] {
  if (!pr_state) return DEFAULT_PR_STATES;
  return pr_state.length === 0 ? ALL_PR_STATES : pr_state;
}

/** What the address says once a state is ticked or no longer. */
export function withToggledState(
  { pr_state = DEFAULT_PR_STATES }: PullRequestsFilters,
  state: PullRequestState,
): PullRequestsFilters["pr_state"] {
  const states = toggled(pr_state, state);
  if (hasSameStates(states, DEFAULT_PR_STATES)) return undefined;
  return hasSameStates(states, ALL_PR_STATES) ? ALL_PR_STATES : states;
}

/** The states that the list is narrowed to, in words; nothing when it shows all. */
export function describeStates({ pr_state = DEFAULT_PR_STATES }: PullRequestsFilters): string | undefined {
  if (pr_state.length === 0 || hasSameStates(pr_state, ALL_PR_STATES)) return undefined;
  return pr_state.map(pullRequestStateLabel).join(", ");
}

export function isNarrowed({ pr_state, created_at_from, created_at_to, view }: PullRequestsFilters): boolean {
  return Boolean(pr_state?.length || created_at_from || created_at_to || view === "all");
}

/** Every state, at any time; the order stays. */
export function withoutFilters({ sort_by, sort_direction }: PullRequestsFilters): PullRequestsFilters {
  return { sort_by, sort_direction, pr_state: ALL_PR_STATES };
}

type CanvasListQuery = NonNullable<NonNullable<ApiParameters<"get", "/canvas/">["params"]>["query"]>;

const PAGE_SIZE = 50;

/** What the service is asked for. */
export function pullRequestsRequest(filters: PullRequestsFilters) {
  const { view = "created", sort_by = "created_at", sort_direction = "desc" } = filters;
  return {
    size: PAGE_SIZE,
    view,
    agent_execution_type: ["coding_agent"],
    fields: ["attachments"],
    sort_by,
    sort_direction,
    pr_state: [...listedStates(filters)],
    created_at_from: filters.created_at_from,
    created_at_to: filters.created_at_to,
  } satisfies CanvasListQuery;
}

function hasSameStates(one: readonly PullRequestState[], other: readonly PullRequestState[]): boolean {
  return one.length === other.length && one.every((state) => other.includes(state));
}
