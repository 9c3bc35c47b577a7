/*
 * Offers the types of canvas as toggles in a popover and keeps the choice in the page's address
 * instead of in component state. The chosen types are read from the search parameters and turned
 * into the text of the chip. A toggle or a clearing writes a whole new list back through
 * `changeSearch`, and the next render reads it from there.
 */
import type { CanvasType } from "@/api/types";
import { Command, CommandGroup, CommandList } from "@/client/kit/commands/command";
import { ClearSelections, FilterChoice } from "@/client/kit/filters/filter-popover";
import { selectionLabel, toggled } from "@/client/kit/filters/selections";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { CanvasFilterPopover, type CanvasFilterProps, canvasFilterId } from "./canvas-filter";

/**
 * Prefix of the analytics ids: the row for meetings reports as this followed by "-meeting".
 */
const ID = canvasFilterId("type");

/**
 * The rows appear in this order. The id goes into the address, the label only onto the screen, and
 * the two may differ: "agent" reads "Automation".
 */
const OPTIONS: readonly { readonly id: CanvasType; readonly label: string }[] = [
  { id: "default", label: "Canvas" },
  { id: "meeting", label: "Meeting" },
  { id: "synthesis", label: "Synthesis" },
  { id: "chat", label: "Chat" },
  { id: "agent", label: "Automation" },
  { id: "workflow_run", label: "Run" },
  { id: "skill", label: "Skill" },
  { id: "wiki", label: "Wiki page" },
];

/** Narrows the list to some kinds of canvas. */
export function CanvasTypeFilter(props: CanvasFilterProps) {
  const { search, changeSearch } = useCanvasListSearch();
  const { canvas_type: chosen = [] } = search;
  // Labels follow the order of the address, not that of the rows. A type without an option adds
  // nothing, because `flatMap` flattens the empty list away.
  const labels = chosen.flatMap((type) => OPTIONS.find(({ id }) => id === type)?.label ?? []);
  // With no types left the key is still passed, as undefined: `changeSearch` spreads the change
  // over the current address, so leaving the key out would keep the old types.
  const choose = (types: CanvasType[]) => changeSearch({ canvas_type: types.length > 0 ? types : undefined });
  return (
    <CanvasFilterPopover
      {...props}
      kind="type"
      isActive={chosen.length > 0}
      value={selectionLabel(labels)}
      onClear={() => choose([])}
    >
      {() => (
        <Command label="Types">
          <CommandList>
            <CommandGroup>
              {OPTIONS.map(({ id, label }) => (
                <FilterChoice
                  key={id}
                  value={id}
                  isSelected={chosen.includes(id)}
                  onToggle={() => choose(toggled(chosen, id))}
                  analyticsId={`${ID}-${id}`}
                >
                  {label}
                </FilterChoice>
              ))}
            </CommandGroup>
          </CommandList>
          {chosen.length > 0 && (
            <ClearSelections analyticsId={`${ID}-clear-all`} onClear={() => choose([])} />
          )}
        </Command>
      )}
    </CanvasFilterPopover>
  );
}
