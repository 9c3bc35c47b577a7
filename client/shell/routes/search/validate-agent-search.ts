import type { SearchSchemaInput } from "@tanstack/react-router";
import { type AgentRunFilters, runSortFields, runStatusOptions } from "@/client/automations/runs/run-search";
import { filledText } from "@/shared/plain-values";
import {
  checked,
  knownValue,
  knownValues,
  momentText,
  type RawSearch,
  SORT_DIRECTIONS,
  textList,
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

/** Links may say that they mean everybody's runs, which is what the list shows anyway. */
type RunsLinkSearch = Omit<AgentRunFilters, "view"> & { readonly view?: "all" | "created" | undefined };

/** The list of all runs may be narrowed to some automations besides. */
export function validateRunsSearch(search: RunsLinkSearch & SearchSchemaInput): AgentRunFilters {
  const automationIds = textList(search.workflow_id);
  return { ...validateAgentSearch(search), workflow_id: automationIds?.length ? automationIds : undefined };
}
