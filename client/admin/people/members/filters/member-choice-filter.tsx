/*
 * Draws a filter chip whose popover offers options of which one can be selected. The selection
 * belongs to the caller and comes back in through the props; only whether the popover is open is
 * kept here.
 */
import { useState } from "react";
import { Command, CommandGroup, CommandList } from "@/client/kit/commands/command";
import { FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";

interface MemberChoiceFilterProps<Id extends string> {
  readonly name: "Role" | "Status";
  readonly options: readonly { readonly id: Id; readonly label: string }[];
  /**
   * Undefined marks no option and leaves the chip without a value.
   */
  readonly selected: Id | undefined;
  readonly onSelect: (id: Id) => void;
  /** Whether the filter narrows more than it does at first. */
  readonly isActive: boolean;
  /**
   * Handed to the chip only while the filter is active, so at rest there is nothing to clear.
   */
  readonly onClear: () => void;
}

/** A filter of the members that has one value. */
export function MemberChoiceFilter<Id extends string>({
  name,
  options,
  selected,
  onSelect,
  isActive,
  onClear,
}: MemberChoiceFilterProps<Id>) {
  const [isOpen, setIsOpen] = useState(false);
  const lowerName = name.toLowerCase();
  // Name and option make up the ids: "Status" gives "org-members-status-filter", and its option
  // "active" gives "org-members-status-filter-active".
  const analyticsId = `org-members-${lowerName}-filter`;
  return (
    <FilterPopover
      analyticsId={analyticsId}
      analyticsCategory="org-members"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="w-44"
      chip={{
        label: name,
        prefix: `${name}:`,
        value: options.find(({ id }) => id === selected)?.label,
        active: isActive,
        onClear: isActive ? onClear : undefined,
        clearLabel: `Clear ${lowerName} filter`,
      }}
    >
      <Command label={name}>
        <CommandList>
          <CommandGroup>
            {options.map(({ id, label }) => (
              <FilterChoice
                key={id}
                value={id}
                kind="one"
                isSelected={id === selected}
                onToggle={() => {
                  // This also runs for the option that is selected already, and the caller decides
                  // what that means: the role filter clears itself, the status filter reports the
                  // same value again. The popover closes either way.
                  onSelect(id);
                  setIsOpen(false);
                }}
                analyticsId={`${analyticsId}-${id}`}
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
