/*
 * Offers the owner options as a popover in which one choice holds at a time. The choice belongs to
 * the parent: it comes in as `value` and goes out through `onChange`, and only whether the popover
 * is open is kept here.
 */
import { useState } from "react";
import { Command, CommandGroup, CommandList } from "@/client/kit/commands/command";
import { FilterChoice, FilterPopover } from "@/client/kit/filters/filter-popover";
import { type MeetingsOwner, meetingsOwnerOptions } from "@/client/meetings/page/meetings-search";

const ID = "meetings-owner-filter";

interface MeetingsOwnerFilterProps {
  readonly value: MeetingsOwner | undefined;
  readonly onChange: (value: MeetingsOwner) => void;
}

/** Whose notes are listed. */
export function MeetingsOwnerFilter({ value, onChange }: MeetingsOwnerFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  // The first option is the default, so reordering the options changes what an absent value means
  // and when the chip looks active.
  const [usual] = meetingsOwnerOptions;
  // A missing or unknown value falls back to the default. The result is an element of the options
  // array itself, which the identity comparisons below rely on.
  const current = meetingsOwnerOptions.find((option) => option.value === value) ?? usual;
  return (
    <FilterPopover
      analyticsId={ID}
      analyticsCategory="meetings-page"
      open={isOpen}
      onOpenChange={setIsOpen}
      chip={{ value: current.label, active: current !== usual }}
    >
      <Command label="Whose meetings" defaultValue={current.value}>
        <CommandList>
          <CommandGroup>
            {meetingsOwnerOptions.map((option) => (
              <FilterChoice
                key={option.id}
                value={option.value}
                keywords={[option.label]}
                kind="one"
                isSelected={option === current}
                onToggle={() => {
                  onChange(option.value);
                  setIsOpen(false);
                }}
                analyticsId={`${ID}-item-${option.id}`}
              >
                {option.label}
              </FilterChoice>
            ))}
          </CommandGroup>
        </CommandList>
      </Command>
    </FilterPopover>
  );
}
