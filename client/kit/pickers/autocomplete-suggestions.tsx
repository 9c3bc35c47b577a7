/*
 * Draws the rows under an autocomplete field: a loading placeholder, a row that creates what was
 * typed, the matching items and the message for no results. It holds no state and filters nothing;
 * the items and flags come in as props, and both kinds of row report back through the same
 * callback. While loading, items and the message are held back, but the create row stays.
 */
import { cn } from "@/client/kit/cn";
import { CommandEmpty, CommandGroup, CommandItem, CommandLoading } from "@/client/kit/commands/command";
import { newRowValue } from "@/client/kit/commands/use-highlighted-row";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Icon } from "@/client/kit/icons/icon";
import type { AutocompleteItem, InputAutocompleteProps } from "./input-autocomplete";

/**
 * Required takes the optional marks off the picked props, so the defaults have to be settled by
 * the caller and none are set here.
 */
interface AutocompleteSuggestionsProps
  extends Required<
    Pick<
      InputAutocompleteProps,
      | "items"
      | "selectedValue"
      | "searchValue"
      | "isLoading"
      | "emptyMessage"
      | "allowCreate"
      | "createItemLabel"
      | "createItemLabelSuffix"
    >
  > {
  /**
   * Gets an item's value, or the typed text as it stands when the create row is chosen.
   */
  onChoose: (value: string) => void;
}

/** What an `InputAutocomplete` offers for the text in its field. */
export function AutocompleteSuggestions({
  items,
  selectedValue,
  searchValue,
  isLoading,
  emptyMessage,
  allowCreate,
  createItemLabel,
  createItemLabelSuffix,
  onChoose,
}: AutocompleteSuggestionsProps) {
  return (
    <>
      {isLoading && (
        <CommandLoading className="p-1">
          <Skeleton className="h-6 w-full" />
        </CommandLoading>
      )}
      {allowCreate && searchValue !== "" && (
        <CommandItem value={newRowValue(searchValue)} onSelect={() => onChoose(searchValue)} className="m-1">
          <span className="min-w-0 truncate">
            {createItemLabel} <span className="font-semibold">{searchValue}</span>
            {createItemLabelSuffix}
          </span>
        </CommandItem>
      )}
      {!isLoading && items.length > 0 && (
        <CommandGroup>
          {items.map((item) => (
            <SuggestionRow
              key={item.value}
              item={item}
              isChosen={item.value === selectedValue}
              onChoose={() => onChoose(item.value)}
            />
          ))}
        </CommandGroup>
      )}
      {!isLoading && <CommandEmpty className="text-xs">{emptyMessage}</CommandEmpty>}
    </>
  );
}

interface SuggestionRowProps {
  item: AutocompleteItem;
  /**
   * True for the item whose value equals selectedValue, which is separate from the row that is
   * highlighted.
   */
  isChosen: boolean;
  onChoose: () => void;
}

/**
 * The checkmark is hidden and not left out, so it keeps its 12 pixels and labels don't shift when
 * the choice moves.
 */
function SuggestionRow({ item, isChosen, onChoose }: SuggestionRowProps) {
  return (
    <CommandItem value={item.value} aria-checked={isChosen} onSelect={onChoose}>
      {item.icon && <span className="flex shrink-0 overflow-hidden rounded-full">{item.icon}</span>}
      <span className="flex min-w-0 flex-1 flex-col">
        <span className="truncate font-medium text-xs">{item.label}</span>
        {item.description && (
          <span className="truncate text-secondary-foreground text-xs">{item.description}</span>
        )}
      </span>
      {item.trailing}
      <Icon name="IconCheckmark2" size={12} className={cn(!isChosen && "invisible")} />
    </CommandItem>
  );
}
