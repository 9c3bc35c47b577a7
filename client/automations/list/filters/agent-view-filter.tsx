/*
 * Switches the list between one's own automations and everybody's. The search holds the choice as
 * view, whose absence stands for one's own, so the first option is also the unfiltered state.
 * Choosing an option writes its view and closes the popover.
 */
import { useState } from "react";
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { Command, CommandGroup, CommandList } from "@/client/kit/commands/command";
import { FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";

const ID = "agents-view-filter";

/**
 * An undefined view is the default: the request for the list then asks for "created". The ids only
 * tell the choices apart here and don't reach the search.
 */
const agentViewOptions = [
  { id: "mine", label: "Me", triggerLabel: "Created by me", view: undefined },
  { id: "anyone", label: "Anyone", triggerLabel: "Created by anyone", view: "all" },
] as const;

/** One's own automations, or everybody's. */
export function AgentViewFilter() {
  const { search, changeSearch } = useAgentsSearch();
  const [isOpen, setIsOpen] = useState(false);
  // The fallback means current is never undefined: a view that no option has is shown as the first
  // one, with the chip inactive.
  const current = agentViewOptions.find(({ view }) => view === search.view) ?? agentViewOptions[0];
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="agents"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="w-40"
      chip={{ value: current.triggerLabel, active: current.view !== undefined }}
    >
      <Command label="Created by">
        <CommandList>
          <CommandGroup>
            {agentViewOptions.map(({ id, label, view }) => (
              <FilterChoice
                key={id}
                value={id}
                kind="one"
                isSelected={id === current.id}
                onToggle={() => {
                  changeSearch({ view });
                  // Only one option can hold at a time, so there is nothing more to choose.
                  setIsOpen(false);
                }}
                analyticsId={`${ID}-${id}`}
              >
                {label}
              </FilterChoice>
            ))}
          </CommandGroup>
        </CommandList>
      </Command>
    </FilterPopover>
  );
}
