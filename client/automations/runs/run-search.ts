import type { AgentRunStatus, CanvasListSortField, SortDirection } from "@/api/types";

// Addresses are read before a page is there: what that takes is loaded with the window.

/** What a page says in its address of the runs that it lists. */
export interface AgentRunFilters {
  /** The automations whose runs are wanted, where the page isn't one automation's own. Links write it. */
  readonly workflow_id?: readonly string[] | undefined;
  readonly status?: readonly AgentRunStatus[] | undefined;
  readonly created_at_from?: string | undefined;
  readonly created_at_to?: string | undefined;
  readonly view?: "created" | undefined;
  /** No control writes it, but links may. */
  readonly query?: string | undefined;
  readonly sort_by?: (typeof runSortFields)[number] | undefined;
  readonly sort_direction?: SortDirection | undefined;
}

export const runSortFields = [
  "created_at",
  "updated_at",
  "title",
] as const satisfies readonly CanvasListSortField[];

/** The states that runs can be looked up by. */
export const runStatusOptions = [
  { value: "pending", label: "Pending" },
  { value: "running", label: "Running" },
  { value: "error_retrying", label: "Retrying" },
  { value: "error_failed", label: "Failed" },
  { value: "completed", label: "Completed" },
] as const satisfies readonly { readonly value: AgentRunStatus; readonly label: string }[];
