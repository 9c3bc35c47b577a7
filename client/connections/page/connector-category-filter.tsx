/*
 * Lets the user pick, in a popover, the categories by which the connectors are narrowed. The
 * selection isn't kept here: it comes in as ids, and a toggle or a clearing hands a whole new list
 * to the callback, so the display changes once the owner passes that list back. The only state
 * held here is whether the popover is open.
 */
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandList,
} from "@/client/kit/commands/command";
import { FilterChoice } from "@/client/kit/filters/filter-popover";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

const CATEGORY = "connections";

interface ConnectorCategoryFilterProps {
  /** Ids. */
  readonly categories: readonly string[];
  /**
   * Receives the full next selection, not the id that changed. An empty list means that nothing is
   * selected any more.
   */
  readonly onCategoriesChange: (categories: string[]) => void;
}

/** Narrows the connectors to some of their categories. */
export function ConnectorCategoryFilter({ categories, onCategoriesChange }: ConnectorCategoryFilterProps) {
  // Controlled here because the tooltip needs it as well: it is disabled for as long as the
  // popover is open.
  const [isOpen, setIsOpen] = useState(false);
  // At 0 the trigger is a bare icon; above 0 it widens to show the number, and the popover offers
  // Clear.
  const count = categories.length;
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <Tooltip content="Filter by category" disabled={isOpen}>
        <PopoverTrigger
          variant="secondary"
          size="iconXs"
          aria-label={count === 0 ? "More filters" : `More filters, ${count} categories selected`}
          analyticsId="connections-category-filter-trigger"
          analyticsCategory={CATEGORY}
          className={cn("size-7", count > 0 && "w-auto gap-1 bg-accent-strong px-2")}
        >
          <Icon name="IconDotGrid1x3Horizontal" className="text-icon-stroke" />
          {count > 0 && <span className="text-xs tabular-nums">{count}</span>}
        </PopoverTrigger>
      </Tooltip>
      <PopoverContent align="end" aria-label="Filter by category" className="w-60 p-0">
        <div className="flex h-9 items-center justify-between pr-1.5 pl-3">
          <span className="font-medium text-sm">Categories</span>
          {count > 0 && (
            <Button
              variant="ghost"
              size="xs"
              analyticsId="connections-category-filter-clear"
              analyticsCategory={CATEGORY}
              onClick={() => onCategoriesChange([])}
            >
              Clear
            </Button>
          )}
        </div>
        <Choices categories={categories} onCategoriesChange={onCategoriesChange} />
      </PopoverContent>
    </Popover>
  );
}

function Choices({ categories, onCategoriesChange }: ConnectorCategoryFilterProps) {
  // With an infinite stale time, a cached answer doesn't go stale by age, so reopening the popover
  // needn't ask again. Until the first answer, data is an empty array and the empty text says that
  // it is loading.
  const { data = [], isPending } = useApiQuery("get", "/connections/categories", {}, { staleTime: Infinity });
  // Makes a new array, as the given one is readonly. From ["ai"], toggling "design" gives ["ai",
  // "design"], and toggling "ai" gives an empty list.
  const toggle = (id: string) =>
    onCategoriesChange(
      categories.includes(id) ? categories.filter((each) => each !== id) : [...categories, id],
    );
  return (
    <Command label="Categories">
      <CommandInput placeholder="Search categories..." />
      <CommandList>
        <CommandEmpty>{isPending ? "Loading categories..." : "No categories found."}</CommandEmpty>
        {data.length > 0 && (
          <CommandGroup>
            {data.map(({ id, name }) => (
              <FilterChoice
                key={id}
                value={name}
                isSelected={categories.includes(id)}
                onToggle={() => toggle(id)}
                analyticsId={`connections-category-filter-${id}`}
              >
                {name}
              </FilterChoice>
            ))}
          </CommandGroup>
        )}
      </CommandList>
    </Command>
  );
}
