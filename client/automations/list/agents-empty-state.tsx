/*
 * Picks one of three messages for an empty list from the search in the address. The query is
 * tested before the filters, so a search with filters set is explained by its words. Just the last
 * message offers a button, which sets create in the address; AgentsListPage opens its dialog from
 * that.
 */
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { entityLabels } from "@/client/core/format/nouns";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";

const { automation, automations } = entityLabels;

/** Stands where there is nothing to list: the first step, unless a search or a filter is the reason. */
export function AgentsEmptyState() {
  const { search, changeSearch } = useAgentsSearch();
  const { query, status, creator_id, shared_with } = search;
  if (query) {
    return (
      <EmptyState
        icon="IconMagnifyingGlass"
        title={`No ${automations} found for "${query}"`}
        className="min-h-96"
      />
    );
  }
  // An empty status or shared_with list has length 0 and counts as no filter. The sort order can't
  // empty a list and isn't looked at.
  if (status?.length || creator_id || shared_with?.length) {
    return (
      <EmptyState icon="IconPageSearch" title={`No ${automations} match your filters`} className="min-h-96" />
    );
  }
  return (
    <EmptyState
      icon="IconAtom"
      title={`No ${automations} yet`}
      description={
        <>
          Automations automate tasks on a schedule.
          <br />
          Create one to run {automation} tasks automatically.
        </>
      }
      className="min-h-96"
    >
      <Button
        size="sm"
        analyticsId="create-workflow"
        analyticsCategory="agents"
        onClick={() => changeSearch({ create: true })}
      >
        + New {automation}
      </Button>
    </EmptyState>
  );
}
