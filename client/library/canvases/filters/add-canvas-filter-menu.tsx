/*
 * Draws the "Filters" button and a popover with the kinds it is given, and reports the one picked.
 * Its own state is just whether the popover is open; which kinds are on offer and what adding one
 * means stay with the caller. In the filter bar, a pick makes that kind's chip appear with its
 * choices open.
 */
import { type Ref, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Command, CommandGroup, CommandItem, CommandList } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import type { CanvasFilterKind, canvasFilterKinds } from "./canvas-filter-kinds";

interface AddCanvasFilterMenuProps {
  /**
   * Elements of the constant list itself, so key has the type of a filter kind and can go to
   * onSelect without a cast.
   */
  readonly availableFilters: readonly (typeof canvasFilterKinds)[number][];
  readonly onSelect: (kind: CanvasFilterKind) => void;
  /** The button that opens it. */
  readonly ref?: Ref<HTMLButtonElement>;
}

/** Offers the filters that don't narrow the list yet. */
export function AddCanvasFilterMenu({ availableFilters, onSelect, ref }: AddCanvasFilterMenuProps) {
  // Held here, not left to the popover, because picking an item has to close it from code.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        ref={ref}
        analyticsId="canvases-add-filter-trigger"
        analyticsCategory="canvases"
        render={
          <Button
            variant="outline"
            size="compact"
            className="gap-1.5 px-2 text-xs"
            analyticsId="canvases-add-filter-button"
            analyticsCategory="canvases"
          />
        }
      >
        <Icon name="IconFilter" size={14} className="text-icon-stroke" />
        Filters
        <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />
      </PopoverTrigger>
      <PopoverContent align="start" className="w-48 p-0">
        <Command label="Filters">
          <CommandList>
            <CommandGroup heading="Add filter">
              {availableFilters.map(({ key, label, icon }) => (
                <CommandItem
                  key={key}
                  value={key}
                  onSelect={() => {
                    // Both updates come from one event and React renders them together: the menu
                    // goes as the chip's choices open, and the two don't stand over each other.
                    setIsOpen(false);
                    onSelect(key);
                  }}
                >
                  <Icon name={icon} size={16} />
                  {label}
                </CommandItem>
              ))}
            </CommandGroup>
          </CommandList>
        </Command>
      </PopoverContent>
    </Popover>
  );
}
