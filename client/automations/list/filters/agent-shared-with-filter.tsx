/*
 * Filters the list by whom automations are shared with, keeping audiences and people in the one
 * list shared_with. Each render splits that list by AUDIENCES: the audience words get their labels
 * from here, and the rest are taken as user ids and looked up for their names. Both kinds of
 * choice go through the same toggle, which writes the joint list back to the search.
 */
import { useState } from "react";
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { CommandGroup, CommandSeparator } from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";
import { selectionLabel, toggled } from "@/client/kit/filters/selections";
import { chosenNames, PeopleChoices } from "@/client/things/person/people-choices";

const ID = "agents-shared-with-filter";
/**
 * Made once, so PeopleChoices gets the same object at every render.
 */
const WITH_BOTS = { type: null };

const agentAudienceOptions = [
  { value: "organization", label: "Organization" },
  { value: "public", label: "Anyone with the link" },
];
/**
 * These words share a list with user ids, so they are what tells the two apart.
 */
const AUDIENCES = agentAudienceOptions.map(({ value }) => value);

/** Automations that some people, everybody in the organisation or anybody can open. */
export function AgentSharedWithFilter() {
  const { search, changeSearch } = useAgentsSearch();
  const [isOpen, setIsOpen] = useState(false);
  const { shared_with: chosen = [] } = search;
  // From ["organization", "u1"] this leaves ["u1"], while audiences below becomes
  // ["Organization"].
  const people = chosen.filter((value) => !AUDIENCES.includes(value));
  const { usersById } = useUsersByIds(people);
  // Goes through the options rather than the chosen values, so the labels keep the order of the
  // menu, whichever was chosen first.
  const audiences = agentAudienceOptions
    .filter(({ value }) => chosen.includes(value))
    .map(({ label }) => label);
  // Names shared_with alone: the view is no part of this change, even where toggle has set it to
  // "all".
  const clear = () => changeSearch({ shared_with: undefined });
  const toggle = (value: string) => {
    // Worked out from the joint list, so choosing a person keeps the audiences and the other way
    // round. When the last choice goes, clear writes undefined instead of an empty list.
    const next = toggled(chosen, value);
    // Few people look for what they share themselves.
    if (next.length > 0) changeSearch({ shared_with: next, view: "all" });
    else clear();
  };
  // The choices are mounted only while the popover is open, but the chip needs the names at any
  // time, which is why the users are looked up above.
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="agents"
      open={isOpen}
      onOpenChange={setIsOpen}
      chip={{
        label: "Shared with",
        prefix: "Shared with:",
        value: selectionLabel([...audiences, ...chosenNames(people, usersById, userDisplayName)]),
        truncateValue: true,
      }}
    >
      {isOpen && (
        <PeopleChoices
          selected={people}
          onToggle={toggle}
          userFilters={WITH_BOTS}
          analyticsId={`${ID}-user`}
          first={{
            values: AUDIENCES,
            content: (
              <>
                <CommandGroup heading="Audience">
                  {agentAudienceOptions.map(({ value, label }) => (
                    <FilterChoice
                      key={value}
                      value={value}
                      isSelected={chosen.includes(value)}
                      onToggle={() => toggle(value)}
                      analyticsId={`${ID}-${value}`}
                    >
                      {label}
                    </FilterChoice>
                  ))}
                </CommandGroup>
                <CommandSeparator />
              </>
            ),
          }}
        >
          {chosen.length > 0 && <ClearSelections analyticsId={`${ID}-clear-all`} onClear={clear} />}
        </PeopleChoices>
      )}
    </FilterPopover>
  );
}
