/*
 * Shows the command list inline, in a dialog and in a nested loading state. The first two share
 * their entries through Places and report the choice to one piece of state, which the first
 * specimen prints in its note. The third has its own fixed markup and never leaves loading.
 */
import { useState } from "react";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandLoading,
} from "@/client/kit/commands/command";
import { CommandDialog } from "@/client/kit/commands/command-dialog";
import { Icon } from "@/client/kit/icons/icon";

/**
 * The const assertion keeps the icon names as literal types, so Icon can accept them. Library has
 * an explicit undefined binding so that all three entries can be destructured alike.
 */
const places = [
  { name: "Home", icon: "IconHomeOpen", binding: KEYBOARD_SHORTCUTS.home },
  { name: "Library", icon: "IconBooks", binding: undefined },
  { name: "Settings", icon: "IconSettingsGear2", binding: KEYBOARD_SHORTCUTS.settings },
] as const;
const canvases = [
  "Launch plan",
  "Hiring loop",
  "Weekly sync",
  "Pricing questions",
  "Beta feedback",
  "Status page",
  "Support on weekends",
  "Importer",
];

function Commands() {
  const [picked, setPicked] = useState("nothing yet");
  const [isOpen, setIsOpen] = useState(false);
  // A pick in the dialog must also close it; the inline list has nothing to close and passes
  // setPicked directly.
  const pickInDialog = (name: string) => {
    setPicked(name);
    setIsOpen(false);
  };
  // The note reads picked, so a choice made in the dialog also shows up under the first specimen
  // once the dialog is gone.
  return (
    <>
      <Specimen title="Command list" note={`Picked: ${picked}`}>
        <div className="w-96 max-w-full rounded-lg bg-popover shadow-popover">
          <Command loop label="Go to">
            <Places onPick={setPicked} />
          </Command>
        </div>
      </Specimen>
      <Specimen title="In a dialog">
        <Button variant="outline" size="sm" onClick={() => setIsOpen(true)}>
          Open command menu
        </Button>
        <CommandDialog open={isOpen} onOpenChange={setIsOpen} loop>
          <Places onPick={pickInDialog} />
        </CommandDialog>
      </Specimen>
      <Specimen title="A level further down, loading">
        <div className="w-96 max-w-full rounded-lg bg-popover shadow-popover">
          <Command label="People">
            <CommandInput nested isLoading placeholder="Search people" />
            <CommandList>
              <CommandLoading>Searching…</CommandLoading>
            </CommandList>
          </Command>
        </div>
      </Specimen>
    </>
  );
}

/**
 * Returns a fragment without a Command of its own, so it has to be placed inside a Command or
 * CommandDialog. onPick goes straight to onSelect and receives whatever string the item reports.
 * Names serve as React keys and must be unique within their group. "Importer" is disabled to show
 * an entry that cannot be picked.
 */
function Places({ onPick }: { onPick: (name: string) => void }) {
  return (
    <>
      <CommandInput placeholder="Where to?" />
      <CommandList>
        <CommandEmpty>No results found.</CommandEmpty>
        <CommandGroup heading="Go to">
          {places.map(({ name, icon, binding }) => (
            <CommandItem key={name} keyboardBinding={binding} onSelect={onPick}>
              <Icon name={icon} />
              {name}
            </CommandItem>
          ))}
        </CommandGroup>
        <CommandGroup heading="Canvases">
          {canvases.map((name) => (
            <CommandItem key={name} onSelect={onPick} disabled={name === "Importer"}>
              <Icon name="IconNotepad" />
              {name}
            </CommandItem>
          ))}
        </CommandGroup>
      </CommandList>
    </>
  );
}

export default { title: "Command lists", view: Commands };
