/*
 * Puts the search field and the sort menu into the toolbar's end slot and four filters into its
 * body. What is searched for lives in useAgentsSearch: the filters get no props, and the toolbar
 * reads that hook for its own part. isNarrowed decides from the same search whether the button
 * that clears it is shown.
 */
import { useRef } from "react";
import { AgentSharedWithFilter } from "@/client/automations/list/filters/agent-shared-with-filter";
import { AgentStatusFilter } from "@/client/automations/list/filters/agent-status-filter";
import { AgentViewFilter } from "@/client/automations/list/filters/agent-view-filter";
import { AgentCreatorFilter } from "@/client/automations/shared/agent-creator-filter";
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { Button } from "@/client/kit/buttons/button";
import {
  ExpandingSearchInput,
  type ExpandingSearchInputHandle,
} from "@/client/kit/lists/expanding-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { useFindShortcuts } from "@/client/kit/lists/use-find-shortcuts";
import { AgentSortMenu } from "./agent-sort-menu";
import { isNarrowed } from "./agents-list-query";

interface AgentsToolbarProps {
  /** Whether the list is read anew. */
  readonly isFetching: boolean;
}

/** Searches, narrows and sorts the list of automations. */
export function AgentsToolbar({ isFetching }: AgentsToolbarProps) {
  const { search, searchFor, replaceSearch } = useAgentsSearch();
  const field = useRef<ExpandingSearchInputHandle>(null);
  // The ref is read when the shortcut fires, not while rendering, because it is null until the
  // field is mounted.
  useFindShortcuts(() => field.current?.focus());
  // The clear button hands replaceSearch just the sorting and create. That leaves out view, query,
  // status, creator_id and shared_with, the five values isNarrowed looks at. A filter added to one
  // place belongs in the other too.
  const { query, sort_by, sort_direction, create } = search;

  // The field shows that it is loading only while there is a query, so reading the unsearched list
  // anew doesn't look like a search.
  return (
    <ListToolbar
      end={
        <>
          <ExpandingSearchInput
            ref={field}
            label="Search automations"
            initialValue={query}
            onSearch={searchFor}
            isLoading={isFetching && Boolean(query)}
            analyticsId="agents-search-input"
            analyticsCategory="agents-list"
          />
          <AgentSortMenu />
        </>
      }
    >
      <AgentViewFilter />
      <AgentStatusFilter />
      <AgentCreatorFilter />
      <AgentSharedWithFilter />
      {isNarrowed(search) && (
        <Button
          variant="ghost"
          size="compact"
          analyticsId="agents-clear-all-filters"
          analyticsCategory="agents"
          onClick={() => replaceSearch({ sort_by, sort_direction, create })}
        >
          Clear all
        </Button>
      )}
    </ListToolbar>
  );
}
