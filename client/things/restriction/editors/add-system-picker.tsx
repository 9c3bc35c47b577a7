/*
 * Lets the user search the systems that have no override yet and pick one to restrict. The systems
 * are split into native ones and apps, and shown as a filtered list inside
 * `AddRestrictionPopover`. Picking one reports it to the caller and closes the popover. The list
 * itself isn't changed here: a picked system disappears once the caller passes a shorter
 * `systems`.
 */
import { useState } from "react";
import type { RestrictionSystemSchema } from "@/api/types";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
} from "@/client/kit/commands/command";
import type { LockProps } from "./access-level-select";
import { AddRestrictionPopover } from "./add-restriction-popover";
import { SystemLogo } from "./restriction-icons";

interface AddSystemPickerProps extends LockProps {
  /** Those without an override, in the order shown. */
  readonly systems: readonly RestrictionSystemSchema[];
  /**
   * Gets the system alone: which access it starts with is left to the caller.
   */
  readonly onAddSystem: (system: RestrictionSystemSchema) => void;
}

/** Gives a further system an override. */
export function AddSystemPicker({ systems, onAddSystem, ...lock }: AddSystemPickerProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Filtering keeps the given order within each group. A group without members is dropped with its
  // heading, so three apps and no native system give the "Apps" group alone.
  const groups = [
    { heading: "Korvel", members: systems.filter(({ korvel_native }) => korvel_native) },
    { heading: "Apps", members: systems.filter(({ korvel_native }) => !korvel_native) },
  ].filter(({ members }) => members.length > 0);
  const add = (system: RestrictionSystemSchema) => {
    onAddSystem(system);
    setIsOpen(false);
  };
  // Items are identified by the system's key, so two systems with the same label stay apart. The
  // label goes along as a keyword, since it is the text people see and type.
  return (
    <AddRestrictionPopover
      {...lock}
      label="Add app restriction"
      analyticsId="add-system-restriction"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="w-64 p-0"
    >
      <Command label="Apps">
        <CommandInput placeholder="Search apps..." />
        <CommandList>
          <CommandEmpty>No apps match your search</CommandEmpty>
          {groups.map(({ heading, members }) => (
            <CommandGroup key={heading} heading={heading}>
              {members.map((system) => (
                <CommandItem
                  key={system.key}
                  value={system.key}
                  keywords={[system.label]}
                  onSelect={() => add(system)}
                >
                  <SystemLogo system={system} />
                  <span className="truncate">{system.label}</span>
                </CommandItem>
              ))}
            </CommandGroup>
          ))}
        </CommandList>
      </Command>
    </AddRestrictionPopover>
  );
}
