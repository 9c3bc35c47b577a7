/*
 * Joins a text field to a popover of suggestions, while the caller holds the value, the text and
 * the search. Typing goes out through `search`, and the caller's new items come back as rows;
 * `choose` reports a row's value and writes its label into the field. Leaving the field runs a
 * check that drops a text naming no value, unless new values are allowed. Opening and closing pass
 * through `setOpen`, whether they start from keys, mouse, focus or the popover.
 */
import { type FocusEvent, type ReactNode, useRef, useState } from "react";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { cn } from "@/client/kit/cn";
import { Command, CommandField, CommandList } from "@/client/kit/commands/command";
import { newRowValue, useHighlightedRow } from "@/client/kit/commands/use-highlighted-row";
import { Input } from "@/client/kit/forms/input";
import { preventDialogCloseOnEscClass } from "@/client/kit/overlays/dialog";
import { Popover, PopoverAnchor, PopoverContent } from "@/client/kit/overlays/popover";
import { AutocompleteSuggestions } from "./autocomplete-suggestions";

/** How long earlier suggestions stay in place while newer ones are fetched. */
const LOADING_DELAY_MS = 300;

/**
 * The value is what gets reported, the label what the field shows. Values should be unique: of two
 * items with the same value, the later label wins.
 */
export interface AutocompleteItem {
  value: string;
  label: string;
  icon?: ReactNode;
  description?: string | null | undefined;
  trailing?: ReactNode;
}

export interface InputAutocompleteProps {
  /** The empty text stands for no choice. */
  selectedValue: string;
  /**
   * Also called with the empty text, when a choice is taken back or the text left behind names
   * nothing.
   */
  onSelectedValueChange: (value: string) => void;
  searchValue: string;
  onSearchValueChange: (text: string) => void;
  /** Shown as they are: the caller searches. */
  items: readonly AutocompleteItem[];
  isLoading?: boolean | undefined;
  emptyMessage?: string | undefined;
  placeholder?: string | undefined;
  /** Offers the typed text as a value. */
  allowCreate?: boolean | undefined;
  createItemLabel?: string | undefined;
  createItemLabelSuffix?: string | undefined;
  /** Empties the field after each choice, for adding many values one by one. */
  clearOnSelect?: boolean | undefined;
  /**
   * When given, it outranks the inner state, so the caller has to follow `onOpenChange` for the
   * list to open or close.
   */
  open?: boolean | undefined;
  onOpenChange?: ((open: boolean) => void) | undefined;
  disabled?: boolean | undefined;
  autoFocus?: boolean | undefined;
  inputClassName?: string | undefined;
}

/** A text field that suggests values while somebody types. It never keeps a text that names no value. */
export function InputAutocomplete({
  selectedValue,
  onSelectedValueChange,
  searchValue,
  onSearchValueChange,
  items,
  isLoading = false,
  emptyMessage = "No items.",
  placeholder = "Search...",
  allowCreate = false,
  createItemLabel = "Add",
  createItemLabelSuffix = "",
  clearOnSelect = false,
  open,
  onOpenChange,
  disabled,
  autoFocus,
  inputClassName,
}: InputAutocompleteProps) {
  const [ownOpen, setOwnOpen] = useState(false);
  const isOpen = open ?? ownOpen;
  const field = useRef<HTMLInputElement>(null);
  const list = useRef<HTMLDivElement>(null);
  /** Whoever comes back goes on with anything there, perhaps with what the suggestions would cover. */
  const wasLeftForDialog = useRef(false);
  // The second test ends the slow state together with the loading, while the delayed flag may
  // still lag behind.
  const isSlow = useDebouncedValue(isLoading, LOADING_DELAY_MS) && isLoading;
  const highlight = useHighlightedRow([
    ...(allowCreate && searchValue ? [newRowValue(searchValue)] : []),
    ...items.map(({ value }) => value),
  ]);
  const labels = new Map(items.map((item) => [item.value, item.label]));
  // A later search may not find the chosen item, whose text stands in the field all the same.
  const named = useRef({ value: selectedValue, text: searchValue });

  // Each key, press and focus on the field asks for a state, so a request that changes nothing
  // must not reach the caller.
  const setOpen = (next: boolean) => {
    if (next === isOpen) return;
    setOwnOpen(next);
    onOpenChange?.(next);
  };

  const search = (text: string) => {
    onSearchValueChange(text);
    // Pasted and dictated texts come without a key.
    if (text) setOpen(true);
  };

  const choose = (value: string) => {
    // Choosing "mila" while she is selected reports the empty text and empties the field. With
    // `clearOnSelect` the same value is reported again instead, since there a choice adds and
    // never takes back.
    const isChosenAgain = !clearOnSelect && value === selectedValue;
    const text = clearOnSelect || isChosenAgain ? "" : (labels.get(value) ?? "");
    named.current = { value, text };
    onSelectedValueChange(isChosenAgain ? "" : value);
    onSearchValueChange(text);
    setOpen(false);
  };

  const clearUnnamedText = ({ relatedTarget }: FocusEvent) => {
    // Focus that moves into the list hasn't left the control. A null target, as when the window
    // loses focus, goes on to the check.
    if (allowCreate || list.current?.contains(relatedTarget)) return;
    const { value, text } = named.current;
    // The current label counts first, then the remembered text, but only while its value is still
    // the selected one. With "ana" selected, "Ana Ruiz" stays even if no item is found, while "Ana
    // R" or an emptied field drops the choice.
    const isNamed =
      searchValue === (labels.get(selectedValue) ?? (value === selectedValue ? text : undefined));
    if (isNamed) return;
    onSelectedValueChange("");
    onSearchValueChange("");
  };

  return (
    <Popover
      open={isOpen}
      onOpenChange={(next, details) => {
        // The field's own handlers decide about events on it. Without the cancel, a press on the
        // field would count as one outside the popover and close the list over a typed text.
        if (!next && details.event.target === field.current) details.cancel();
        else setOpen(next);
      }}
    >
      <Command shouldFilter={false} {...highlight} label={placeholder} className="h-auto overflow-visible">
        <PopoverAnchor
          render={
            <CommandField value={searchValue} onValueChange={search}>
              <Input
                ref={field}
                analyticsId="input-autocomplete-input"
                analyticsCategory="input-autocomplete"
                aria-expanded={isOpen}
                placeholder={placeholder}
                disabled={disabled}
                autoFocus={autoFocus}
                onFocus={() => {
                  if (!wasLeftForDialog.current) setOpen(true);
                }}
                onBlur={(event) => {
                  // Has to be noted on leaving, because the focus handler reads it when the dialog
                  // gives the focus back.
                  wasLeftForDialog.current = isInDialogAbove(event.target, event.relatedTarget);
                  clearUnnamedText(event);
                }}
                onMouseDown={() => setOpen(searchValue !== "" || !isOpen)}
                onKeyDown={({ key }) => setOpen(key !== "Escape" && key !== "Tab")}
                className={cn("w-full", isOpen && preventDialogCloseOnEscClass, inputClassName)}
              />
            </CommandField>
          }
        />
        {!isOpen && <CommandList aria-hidden className="hidden" />}
        <PopoverContent
          align="start"
          className="w-(--anchor-width) p-0"
          // The typing goes on in the field.
          initialFocus={false}
          finalFocus={false}
          onMouseDown={(event) => event.preventDefault()}
          render={
            <CommandList ref={list}>
              <AutocompleteSuggestions
                {...{ items, selectedValue, searchValue, emptyMessage }}
                {...{ allowCreate, createItemLabel, createItemLabelSuffix }}
                isLoading={(isLoading && items.length === 0) || isSlow}
                onChoose={choose}
              />
            </CommandList>
          }
        />
      </Command>
    </Popover>
  );
}

/**
 * True only if the focus went into a dialog that doesn't hold the field. Moving to a button in the
 * field's own dialog gives false, and so does a missing target.
 */
function isInDialogAbove(field: Element, next: Element | null): boolean {
  const dialog = next?.closest("[role=dialog], [role=alertdialog]");
  return dialog != null && !dialog.contains(field);
}
