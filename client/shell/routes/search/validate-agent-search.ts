import { type AgentRunFilters, runSortFields } from "@/client/agents/runs/run-filters";
import { runStatusOptions } from "@/client/agents/runs/run-status";
import {
  checked,
  filledText,
  knownValue,
  knownValues,
  momentText,
  type RawSearch,
  SORT_DIRECTIONS,
} from "./search-rules";

const STATUSES = runStatusOptions.map(({ value }) => value);

export function validateAgentSearch(search: RawSearch): AgentRunFilters {
  const statuses = [...new Set(knownValues(search.status, STATUSES))];
  return checked<AgentRunFilters>({
    // All of them together narrow nothing.
    status: statuses.length > 0 && statuses.length < STATUSES.length ? statuses : undefined,
    created_at_from: momentText(search.created_at_from),
    created_at_to: momentText(search.created_at_to),
    view: knownValue(search.view, ["created"]),
    query: filledText(search.query),
    sort_by: knownValue(search.sort_by, runSortFields),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
  });
}
