/*
 * Filters the list by status, where choosing none and choosing both mean the same. The search
 * holds the choice, and choose is the one way to change it: it stores a list only if that list
 * leaves something out. The chip and the button that clears it follow the same rule through
 * isFilter.
 */
import { useState } from "react";
import { type AgentStatus, useAgentsSearch } from "@/client/automations/shared/agents-search";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandList,
} from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";
import { toggled } from "@/client/kit/filters/selections";

const ID = "agents-status-filter";

/**
 * The number of options decides what counts as everything, both in isFilter and in choose. The
 * request for the list relies on there being two: it sets blueprint_enabled when exactly one
 * status is given.
 */
const agentStatusOptions: readonly { readonly id: AgentStatus; readonly label: string }[] = [
  { id: "active", label: "Active" },
  { id: "draft", label: "Draft" },
];

/** Automations that are on, or those that aren't. Both together are no filter. */
export function AgentStatusFilter() {
  const { search, changeSearch } = useAgentsSearch();
  const [isOpen, setIsOpen] = useState(false);
  const { status: chosen = [] } = search;
  // With two options this holds for one chosen status, not for none or two. An address that names
  // both still ticks both choices, but the chip shows no value.
  const isFilter = chosen.length > 0 && chosen.length < agentStatusOptions.length;
  const labels = agentStatusOptions.filter(({ id }) => chosen.includes(id)).map(({ label }) => label);
  const choose = (status: AgentStatus[]) => {
    // If "active" is chosen and "draft" is added, two of two are chosen and undefined is stored.
    // The next render then starts from an empty list, so neither is ticked.
    const isAll = status.length === 0 || status.length === agentStatusOptions.length;
    changeSearch({ status: isAll ? undefined : status });
  };
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="agents"
      open={isOpen}
      onOpenChange={setIsOpen}
      chip={{
        label: "Status",
        prefix: "Status:",
        value: isFilter ? labels.join(", ") : undefined,
        truncateValue: true,
      }}
    >
      <Command label="Statuses">
        <CommandInput placeholder="Search statuses..." />
        <CommandList>
          <CommandEmpty>No statuses found</CommandEmpty>
          <CommandGroup>
            {agentStatusOptions.map(({ id, label }) => (
              <FilterChoice
                key={id}
                value={id}
                keywords={[label]}
                isSelected={chosen.includes(id)}
                onToggle={() => choose(toggled(chosen, id))}
                analyticsId={`${ID}-item-${id}`}
              >
                {label}
              </FilterChoice>
            ))}
          </CommandGroup>
        </CommandList>
        {isFilter && <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => choose([])} />}
      </Command>
    </FilterPopover>
  );
}
