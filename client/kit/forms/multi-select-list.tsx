/*
 * Draws the rows a multi-select offers: a row that adds the typed text, the matching items, and
 * the loading and empty states. It keeps no state; the search text and the chosen values come in
 * as props, and a pick goes back out through one callback. Items are matched here, so the
 * surrounding `Command` must not filter them a second time.
 */
import { cn } from "@/client/kit/cn";
import {
  CommandEmpty,
  CommandGroup,
  CommandItem,
  CommandList,
  CommandLoading,
} from "@/client/kit/commands/command";
import { newRowValue } from "@/client/kit/commands/use-highlighted-row";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Icon } from "@/client/kit/icons/icon";
import { GrowingRows } from "@/client/kit/lists/growing-rows";
import { matchItems, searchableItems } from "./match-items";
import type { MultiSelectItem, MultiSelectProps } from "./multi-select";

/**
 * `Required` makes the parent settle its defaults before it passes these on, so nothing here has
 * to handle undefined.
 */
interface MultiSelectListProps
  extends Required<
    Pick<
      MultiSelectProps,
      | "items"
      | "selectedValues"
      | "searchValue"
      | "shouldFilter"
      | "isLoading"
      | "emptyMessage"
      | "allowCreate"
      | "createItemLabel"
      | "createItemLabelSuffix"
    >
  > {
  /**
   * Gets an item's value, or the raw search text when the row for a new value is picked.
   */
  onToggle: (value: string) => void;
}

/** What a `MultiSelect` offers for its search text. */
export function MultiSelectList({
  items,
  selectedValues,
  searchValue,
  shouldFilter,
  isLoading,
  emptyMessage,
  allowCreate,
  createItemLabel,
  createItemLabelSuffix,
  onToggle,
}: MultiSelectListProps) {
  const searchable = searchableItems(items);
  // With an empty search, or when the caller searches elsewhere, the items keep the order they
  // were given in; otherwise the best matches come first.
  const matches = shouldFilter && searchValue ? matchItems(searchable, searchValue) : items;
  // A set keeps the check for each row cheap when there are thousands of items.
  const selected = new Set(selectedValues.map(({ value }) => value));
  // The comparison is exact: once "Violet" is chosen, typing "Violet" offers nothing new, while
  // "violet" still does.
  const offersNew = allowCreate && searchValue !== "" && !selected.has(searchValue);

  // While loading, the skeleton replaces the items and the empty message, but the row for a new
  // value stays usable.
  return (
    <CommandList>
      {isLoading && (
        <CommandLoading className="p-1">
          <Skeleton className="h-6 w-full" />
        </CommandLoading>
      )}
      {offersNew && (
        <CommandItem value={newRowValue(searchValue)} onSelect={() => onToggle(searchValue)} className="m-1">
          <Icon name="IconPlusSmall" />
          <span className="min-w-0 truncate">
            {createItemLabel} <span className="font-semibold">{searchValue}</span>
            {createItemLabelSuffix}
          </span>
        </CommandItem>
      )}
      {!isLoading && matches.length > 0 && (
        <CommandGroup>
          <GrowingRows rows={matches} search={searchValue}>
            {(item) => (
              <ItemRow
                key={item.value}
                item={item}
                isSelected={selected.has(item.value)}
                onToggle={() => onToggle(item.value)}
              />
            )}
          </GrowingRows>
        </CommandGroup>
      )}
      {!isLoading && <CommandEmpty>{emptyMessage}</CommandEmpty>}
    </CommandList>
  );
}

interface ItemRowProps {
  item: MultiSelectItem;
  isSelected: boolean;
  onToggle: () => void;
}

function ItemRow({ item, isSelected, onToggle }: ItemRowProps) {
  // The check mark is hidden with `invisible` rather than left out, so it keeps its width and the
  // text doesn't shift when the row is chosen.
  return (
    <CommandItem value={item.value} aria-checked={isSelected} onSelect={onToggle}>
      {item.icon}
      <span className="flex min-w-0 flex-1 flex-col">
        <span className="truncate font-medium text-xs">{item.label}</span>
        {item.description && (
          <span className="truncate text-secondary-foreground text-xs">{item.description}</span>
        )}
      </span>
      <Icon name="IconCheckmark2" className={cn(!isSelected && "invisible")} />
    </CommandItem>
  );
}
