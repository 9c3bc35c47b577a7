/*
 * Connects the "Shared with" chip to one list in the address that mixes user ids with two fixed
 * audience values. The code splits that list for display, since people need a lookup for their
 * names and audiences don't, but toggles always work on the whole. The popover stays open after a
 * choice, so several can be made in a row.
 */
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { CommandGroup, CommandSeparator } from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice } from "@/client/kit/filters/filter-popover";
import { selectionLabel, toggled } from "@/client/kit/filters/selections";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { chosenNames, PeopleChoices } from "@/client/things/person/people-choices";
import { CanvasFilterPopover, type CanvasFilterProps, canvasFilterId } from "./canvas-filter";

const ID = canvasFilterId("shared_with");
const WITH_BOTS = { type: null };

/**
 * These values stand in the address beside user ids; the labels are for display only.
 */
const AUDIENCES = [
  { value: "organization", label: "Organization" },
  { value: "public", label: "Anyone with the link" },
];
/**
 * Serves twice: to tell audiences from people, and to let the people list know the values of the
 * extra choices put first.
 */
const AUDIENCE_VALUES = AUDIENCES.map(({ value }) => value);

/** Narrows the list to canvases that some people, everybody in the organisation or anybody can open. */
export function CanvasSharedWithFilter(props: CanvasFilterProps) {
  const { search, changeSearch } = useCanvasListSearch();
  const { shared_with: chosen = [] } = search;
  // Whatever isn't an audience is taken as a user id: ["public", "u1"] leaves ["u1"] for the
  // lookup.
  const people = chosen.filter((value) => !AUDIENCE_VALUES.includes(value));
  const { usersById } = useUsersByIds(people);
  // Filters the constant, not the chosen values, so the labels keep a fixed order however they
  // were picked.
  const audienceLabels = AUDIENCES.filter(({ value }) => chosen.includes(value)).map(({ label }) => label);
  // An empty list is written as undefined, so that removing the last choice takes the filter out
  // of the address.
  const choose = (values: string[]) => changeSearch({ shared_with: values.length > 0 ? values : undefined });
  // Starts from chosen and not from people; otherwise picking a person would drop the chosen
  // audiences.
  const toggle = (value: string) => choose(toggled(chosen, value));
  return (
    <CanvasFilterPopover
      {...props}
      kind="shared_with"
      isActive={chosen.length > 0}
      value={selectionLabel([...audienceLabels, ...chosenNames(people, usersById, userDisplayName)])}
      onClear={() => choose([])}
    >
      {() => (
        <PeopleChoices
          selected={people}
          onToggle={toggle}
          userFilters={WITH_BOTS}
          analyticsId={`${ID}-user`}
          first={{
            values: AUDIENCE_VALUES,
            content: (
              <>
                <CommandGroup heading="Audience">
                  {AUDIENCES.map(({ value, label }) => (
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
          {chosen.length > 0 && (
            <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => choose([])} />
          )}
        </PeopleChoices>
      )}
    </CanvasFilterPopover>
  );
}
