/*
 * Joins a tags field and a popover list into one control for choosing several values. The caller
 * owns the chosen values and the search text; this component keeps just its own open state, for
 * callers that don't pass one. Typing, clicking, focusing or ArrowDown opens the list, and a pick
 * in it runs through `toggle`, which reports the new values and clears the search. Focus stays in
 * the field throughout, so the keyboard handling sits there and not in the list.
 */
import {
  cloneElement,
  type KeyboardEvent,
  type ReactNode,
  type SyntheticEvent,
  useRef,
  useState,
} from "react";
import { Command, CommandField } from "@/client/kit/commands/command";
import { newRowValue, useHighlightedRow } from "@/client/kit/commands/use-highlighted-row";
import { Popover, PopoverAnchor, PopoverContent } from "@/client/kit/overlays/popover";
import { MultiSelectList } from "./multi-select-list";
import { TagsInput, type TagsInputItem } from "./tags-input";

/**
 * `value` identifies the item: it is the React key, the row's name for highlighting and what gets
 * reported. It has to be unique within the list.
 */
export interface MultiSelectItem {
  value: string;
  label: string;
  description?: string | undefined;
  icon?: ReactNode;
}

/**
 * `selectedValues` carries labels along because a chosen value need not be among `items`. The
 * change callback gets the complete new list of values, not the difference.
 */
export interface MultiSelectProps {
  selectedValues: readonly TagsInputItem[];
  onSelectedValuesChange: (values: string[]) => void;
  searchValue: string;
  onSearchValueChange: (text: string) => void;
  items: readonly MultiSelectItem[];
  isLoading?: boolean | undefined;
  emptyMessage?: string | undefined;
  placeholder?: string | undefined;
  /** Offers the typed text as a new value. */
  allowCreate?: boolean | undefined;
  createItemLabel?: string | undefined;
  createItemLabelSuffix?: string | undefined;
  disabled?: boolean | undefined;
  /** Keeps the tags on one line that scrolls sideways. */
  singleLine?: boolean | undefined;
  size?: "sm" | "md" | undefined;
  open?: boolean | undefined;
  onOpenChange?: ((open: boolean) => void) | undefined;
  /** False shows the items as given, for callers that search elsewhere. */
  shouldFilter?: boolean | undefined;
}

/** Several choices out of a searchable list, shown as tags in its search field. */
export function MultiSelect({
  selectedValues,
  onSelectedValuesChange,
  searchValue,
  onSearchValueChange,
  items,
  isLoading = false,
  emptyMessage = "No items.",
  placeholder = "Search...",
  allowCreate = false,
  createItemLabel = "Add",
  createItemLabelSuffix = "",
  disabled = false,
  singleLine = false,
  size = "md",
  open,
  onOpenChange,
  shouldFilter = true,
}: MultiSelectProps) {
  const [ownOpen, setOwnOpen] = useState(false);
  // A passed `open` wins over the own state, even when it is false, and `disabled` wins over both.
  const isOpen = (open ?? ownOpen) && !disabled;
  const box = useRef<HTMLDivElement>(null);

  // These are the names the rows carry in `MultiSelectList`, with the row for a new value first as
  // it is there. Both places build that name with `newRowValue`, so change them together.
  const highlight = useHighlightedRow([
    ...(allowCreate && searchValue ? [newRowValue(searchValue)] : []),
    ...items.map(({ value }) => value),
  ]);

  // The own state is written even when the caller controls `open`; it then has no effect, and the
  // callback is what counts.
  const setOpen = (next: boolean) => {
    setOwnOpen(next);
    onOpenChange?.(next);
  };

  // Serves click and focus alike and never closes, so a second click in the box leaves the list
  // open.
  const openFromBox = (event: SyntheticEvent) => {
    event.stopPropagation();
    event.preventDefault();
    if (!isOpen) setOpen(true);
  };

  // Emptying the field doesn't open a closed list, nor does it close an open one.
  const search = (text: string) => {
    onSearchValueChange(text);
    if (text && !isOpen) setOpen(true);
  };

  // The event is not cancelled here, so Tab still moves the focus on after closing the list. Both
  // checks read the same `isOpen`, so one key press can't close and reopen it.
  const handleKeyDown = ({ key }: KeyboardEvent) => {
    if (isOpen && (key === "Escape" || key === "Tab")) setOpen(false);
    if (!isOpen && key === "ArrowDown") setOpen(true);
  };

  // Removes a value that is chosen and appends one that isn't: with 1 and 2 chosen, toggling 2
  // leaves 1, and toggling 3 gives 1, 2, 3. The order of choosing is kept.
  const toggle = (value: string) => {
    const values = selectedValues.map((selected) => selected.value);
    onSelectedValuesChange(
      values.includes(value) ? values.filter((other) => other !== value) : [...values, value],
    );
    // Goes straight to the caller instead of through `search`, as there is no text that could call
    // for opening.
    onSearchValueChange("");
  };

  // `Command` filters nothing because `MultiSelectList` already did. Cancelling the mouse press in
  // the popup keeps the focus in the field; otherwise a click on a row would take it away and end
  // the typing.
  return (
    <Popover
      open={isOpen}
      onOpenChange={(next, { event }) => {
        // While somebody works in the box, the list stays.
        if (next || !(event.target instanceof Node && box.current?.contains(event.target))) setOpen(next);
      }}
    >
      <Command shouldFilter={false} {...highlight} label={placeholder} className="h-auto overflow-visible">
        <PopoverAnchor
          render={
            <TagsInput
              ref={box}
              value={selectedValues}
              onValueChange={onSelectedValuesChange}
              inputValue={searchValue}
              setInputValue={search}
              placeholder={placeholder}
              disabled={disabled}
              size={size}
              onKeyDown={handleKeyDown}
              onClick={openFromBox}
              onFocus={openFromBox}
              className={
                singleLine ? "flex-nowrap overflow-x-auto [scrollbar-width:none] *:shrink-0" : undefined
              }
              renderField={(field) => (
                <CommandField value={searchValue}>
                  {cloneElement(field, { "aria-expanded": isOpen })}
                </CommandField>
              )}
            />
          }
        />
        <PopoverContent
          // The field speaks for the list; a dialog between them would only get in the way.
          role="presentation"
          align="start"
          className="w-(--anchor-width) p-0"
          // The typing goes on in the box.
          initialFocus={false}
          finalFocus={false}
          onMouseDown={(event) => event.preventDefault()}
        >
          <MultiSelectList
            {...{ items, selectedValues, searchValue, shouldFilter, isLoading, emptyMessage }}
            {...{ allowCreate, createItemLabel, createItemLabelSuffix }}
            onToggle={toggle}
          />
        </PopoverContent>
      </Command>
    </Popover>
  );
}
