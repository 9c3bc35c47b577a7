/*
 * Lays out the controls above the list: the creator filter, the search field, the sort menu and a
 * button that clears what narrows the list. The search comes from the shared address state, so a
 * change made here reaches the page's query without passing through props.
 */
import { useRef } from "react";
import { AgentCreatorFilter } from "@/client/automations/shared/agent-creator-filter";
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { Button } from "@/client/kit/buttons/button";
import {
  ExpandingSearchInput,
  type ExpandingSearchInputHandle,
} from "@/client/kit/lists/expanding-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { useFindShortcuts } from "@/client/kit/lists/use-find-shortcuts";
import { TEMPLATES_CATEGORY } from "@/client/things/publication/install/templates-category";
import { MarketplaceSortMenu } from "./marketplace-sort-menu";

interface MarketplaceToolbarProps {
  /** Whether the list is read anew. */
  readonly isFetching: boolean;
}

/** Searches, narrows and sorts what the Marketplace offers. */
export function MarketplaceToolbar({ isFetching }: MarketplaceToolbarProps) {
  const { search, searchFor, replaceSearch } = useAgentsSearch();
  const field = useRef<ExpandingSearchInputHandle>(null);
  // The handle is read when the shortcut is used, not when it is registered, so it may be empty
  // during rendering.
  useFindShortcuts(() => field.current?.focus());
  const { query, creator_id, sort_by, sort_direction } = search;
  // The button appears for a query or a creator, not for an order alone, and clearing passes on
  // just the two sort fields. The field shows itself loading only when there is a query to wait
  // for.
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
          <MarketplaceSortMenu />
        </>
      }
    >
      <AgentCreatorFilter route="marketplace" />
      {(query || creator_id) && (
        <Button
          variant="ghost"
          size="compact"
          analyticsId="agents-library-clear-all-filters"
          analyticsCategory={TEMPLATES_CATEGORY}
          onClick={() => replaceSearch({ sort_by, sort_direction })}
        >
          Clear all
        </Button>
      )}
    </ListToolbar>
  );
}
