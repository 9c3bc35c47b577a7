/*
 * Shows popovers, a searchable select in several states, sheets from each side, a scroll area and
 * a border beam. The plain popovers are opened by their own triggers and need no state here,
 * whereas `Selects` and `SheetFrom` control their value or open state themselves. The `people`
 * list supplies both the options of the selects and the lines of the scroll area.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { Command, CommandGroup, CommandItem, CommandList } from "@/client/kit/commands/command";
import { BorderBeam } from "@/client/kit/overlays/border-beam";
import { Popover, PopoverAnchor, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { ScrollArea } from "@/client/kit/overlays/scroll-area";
import { SearchableSelect } from "@/client/kit/overlays/searchable-select";
import {
  Sheet,
  SheetContent,
  type SheetContentProps,
  SheetDescription,
  SheetHeader,
  SheetTitle,
} from "@/client/kit/overlays/sheet";

/**
 * The value is derived from the label: "Ana Ruiz" becomes "ana-ruiz". Accents are kept, so "Dora
 * Szabó" becomes "dora-szabó". `Selects` disables an option by such a value, so renaming a person
 * here can break that link.
 */
const people = ["Ana Ruiz", "Ben Okafor", "Chidi Anan", "Dora Szabó", "Emil Lund", "Fatou Diop"].map(
  (label) => ({ value: label.toLowerCase().replaceAll(" ", "-"), label }),
);

/**
 * The scroll area repeats the six people three times to get 18 lines, more than its height can
 * hold. Each name then occurs three times and cannot serve as a key, hence the index. In the
 * anchor example the trigger sits inside the anchor, and the content lines up with the whole
 * dashed box instead of the button.
 */
function Popovers() {
  return (
    <>
      <Specimen title="Popover">
        <Popover>
          <PopoverTrigger variant="outline">Credits used</PopoverTrigger>
          <PopoverContent>
            <p className="font-medium">This chat used 12 credits</p>
            <p className="mt-1 text-muted-foreground">Most of them while reading three long files.</p>
          </PopoverContent>
        </Popover>
        <Popover>
          <PopoverTrigger variant="outline" disabled>
            Disabled
          </PopoverTrigger>
          <PopoverContent>Never shown</PopoverContent>
        </Popover>
        <Popover>
          <PopoverAnchor className="flex items-center gap-3 rounded-md border border-border border-dashed p-2">
            <span className="text-muted-foreground text-sm">Opens beside this box</span>
            <PopoverTrigger variant="ghost">Open</PopoverTrigger>
          </PopoverAnchor>
          <PopoverContent align="start">The anchor is the dashed box.</PopoverContent>
        </Popover>
      </Specimen>
      <Specimen title="List without a search field" note="The arrow keys work as soon as it opens.">
        <Popover>
          <PopoverTrigger variant="outline">Sort by</PopoverTrigger>
          <PopoverContent className="w-48 p-0">
            <Command>
              <CommandList>
                <CommandGroup>
                  {["Name", "Last edited", "Created"].map((name) => (
                    <CommandItem key={name}>{name}</CommandItem>
                  ))}
                </CommandGroup>
              </CommandList>
            </Command>
          </PopoverContent>
        </Popover>
      </Specimen>
      <Specimen title="Searchable select">
        <Selects />
      </Specimen>
      <Specimen title="Sheets">
        {(["right", "left", "top", "bottom"] as const).map((side) => (
          <SheetFrom key={side} side={side} />
        ))}
      </Specimen>
      <Specimen title="Scroll area">
        <ScrollArea className="h-40 w-64 rounded-lg border border-border">
          <div className="p-3 text-sm">
            {people.concat(people, people).map(({ label }, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the lines never change.
              <p key={index} className="py-1">
                {label}
              </p>
            ))}
          </div>
        </ScrollArea>
      </Specimen>
      <Specimen title="Border beam">
        <div className="relative rounded-lg border border-border px-6 py-4 text-sm">
          Recording
          <BorderBeam borderWidth={2} duration={6} shineColor={["#a3a6fb", "#6366e8", "#22a39a"]} />
        </div>
      </Specimen>
    </>
  );
}

/**
 * All four selects share one `owner`, so a choice in the first or second shows up in the others as
 * well. "Emil Lund" is disabled in the first one only and can still be picked in the second.
 */
function Selects() {
  const [owner, setOwner] = useState("");
  // Spread first in each select, so that props written after it win. The loading example relies on
  // this: its empty `options` would be overwritten by the full list if the order were turned
  // round.
  const select = {
    options: people,
    selectedValue: owner,
    onSelectedValueChange: setOwner,
    emptyLabel: "Choose an owner",
    noResultsLabel: "Nobody by that name",
    searchPlaceholder: "Search people",
  };
  return (
    <>
      <SearchableSelect {...select} disabledOptionValues={["emil-lund"]} />
      <SearchableSelect {...select} width="auto" />
      <SearchableSelect {...select} isLoading options={[]} width="auto" popoverWidth="md" />
      <SearchableSelect {...select} isDisabled />
    </>
  );
}

/**
 * `Required<Pick<…>>` borrows the type of `side` from the sheet and makes it mandatory, so the two
 * cannot drift apart.
 */
function SheetFrom({ side }: Required<Pick<SheetContentProps, "side">>) {
  // The button stands outside the `Sheet`, so the open state has to be held here. `onOpenChange`
  // must write back to it, or the sheet would stay open when it asks to be closed. Each side has
  // its own copy.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Button variant="outline" size="sm" onClick={() => setIsOpen(true)}>
        From the {side}
      </Button>
      <Sheet open={isOpen} onOpenChange={setIsOpen}>
        <SheetContent side={side}>
          <SheetHeader>
            <SheetTitle>File history</SheetTitle>
            <SheetDescription>Every version since March.</SheetDescription>
          </SheetHeader>
          <p className="px-4 pb-4 text-sm">Budget.xlsx was changed four times.</p>
        </SheetContent>
      </Sheet>
    </>
  );
}

export default { title: "Popovers and sheets", order: 4, view: Popovers };
