import { useState } from "react";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { Specimen } from "@/client/gallery/specimen";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandLoading,
} from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";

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
  return (
    <>
      <Specimen title="Command list" note={`Picked: ${picked}`}>
        <div className="w-96 rounded-lg bg-popover shadow-popover">
          <Command loop label="Go to">
            <CommandInput placeholder="Where to?" />
            <CommandList>
              <CommandEmpty>No results found.</CommandEmpty>
              <CommandGroup heading="Go to">
                {places.map(({ name, icon, binding }) => (
                  <CommandItem key={name} keyboardBinding={binding} onSelect={setPicked}>
                    <Icon name={icon} />
                    {name}
                  </CommandItem>
                ))}
              </CommandGroup>
              <CommandGroup heading="Canvases">
                {canvases.map((name) => (
                  <CommandItem key={name} onSelect={setPicked} disabled={name === "Importer"}>
                    <Icon name="IconNotepad" />
                    {name}
                  </CommandItem>
                ))}
              </CommandGroup>
            </CommandList>
          </Command>
        </div>
      </Specimen>
      <Specimen title="A level further down, loading">
        <div className="w-96 rounded-lg bg-popover shadow-popover">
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

export default { title: "Command lists", view: Commands };
