/*
 * Shows a chip with the chosen creator and a popover for picking one person. The choice lives in
 * the page's search state and not in the component, which holds only whether the popover is open.
 * Picking a person writes the id and closes the popover; clearing removes the id.
 */
import { useState } from "react";
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { ClearSelections, FilterPopover } from "@/client/kit/filters/filter-popover";
import { PeopleChoices } from "@/client/things/person/people-choices";
import { useAgentsSearch } from "./agents-search";

const ID = "agents-creator-filter";
/** Bots create automations, too. */
const WITH_BOTS = { type: null };

interface AgentCreatorFilterProps {
  /** The page on which it stands. Only the list of automations begins with one's own. */
  readonly route?: "agents" | "marketplace";
}

/** Narrows a list of automations to those of one person. */
export function AgentCreatorFilter({ route = "agents" }: AgentCreatorFilterProps) {
  const { search, changeSearch } = useAgentsSearch();
  const [isOpen, setIsOpen] = useState(false);
  const { creator_id: creatorId } = search;
  // Hooks can't be skipped, so an empty list is passed when nobody is chosen. Until the user is
  // found, the chip says "Selected user".
  const { usersById } = useUsersByIds(creatorId ? [creatorId] : []);
  const creator = creatorId && usersById.get(creatorId);
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="agents"
      open={isOpen}
      onOpenChange={setIsOpen}
      chip={{
        label: "Creator",
        prefix: "Creator:",
        value: creatorId && ((creator && userDisplayName(creator)) || "Selected user"),
        truncateValue: true,
      }}
    >
      {isOpen && (
        <PeopleChoices
          kind="one"
          selected={creatorId ? [creatorId] : []}
          onToggle={(id) => {
            // On the agents page the view is set to "all" as well, since a list of one's own would
            // hide another person's automations. The marketplace leaves the view alone.
            changeSearch({ creator_id: id, ...(route === "agents" && { view: "all" }) });
            setIsOpen(false);
          }}
          userFilters={WITH_BOTS}
          analyticsId={`${ID}-user`}
        >
          {creatorId && (
            <ClearSelections
              analyticsId={`${ID}-clear`}
              onClear={() => changeSearch({ creator_id: undefined })}
            >
              Clear selection
            </ClearSelections>
          )}
        </PeopleChoices>
      )}
    </FilterPopover>
  );
}
