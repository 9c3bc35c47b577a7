import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandLoading,
} from "@/client/kit/commands/command";
import { useHighlightedRow } from "@/client/kit/commands/use-highlighted-row";
import { Icon } from "@/client/kit/icons/icon";
import { GrowingRows } from "@/client/kit/lists/growing-rows";

export interface SearchableSelectOption {
  /** Unique in the list; the empty text stands for no selection. */
  value: string;
  label: string;
}

export interface SearchableSelectListProps {
  options: readonly SearchableSelectOption[];
  selectedValue: string | undefined;
  /** Called with the empty text when the selected option is picked again. */
  onSelectedValueChange: (value: string) => void;
  disabledOptionValues?: readonly string[] | undefined;
  searchPlaceholder?: string | undefined;
  noResultsLabel?: ReactNode;
  /** The search text, where the caller searches; the list keeps its own otherwise. */
  inputValue?: string | undefined;
  onInputValueChange?: ((value: string) => void) | undefined;
  isLoading?: boolean | undefined;
  /** False shows the options as given, for callers that search elsewhere. */
  shouldFilter?: boolean | undefined;
  /** Called after every pick. */
  onClose?: (() => void) | undefined;
}

/** A searchable list of options with the chosen one marked. Stands in any container. */
export function SearchableSelectList({
  options,
  selectedValue,
  onSelectedValueChange,
  disabledOptionValues = [],
  searchPlaceholder,
  noResultsLabel,
  inputValue,
  onInputValueChange,
  isLoading = false,
  shouldFilter,
  onClose,
}: SearchableSelectListProps) {
  const values = options.map(({ value }) => value);
  const highlight = useHighlightedRow(
    values.filter((value) => !disabledOptionValues.includes(value)),
    selectedValue,
  );
  const pick = (value: string) => {
    onSelectedValueChange(value === selectedValue ? "" : value);
    onClose?.();
  };
  const drawOption = ({ value, label }: SearchableSelectOption) => (
    <CommandItem
      key={value}
      value={value}
      keywords={[label]}
      disabled={disabledOptionValues.includes(value)}
      onSelect={() => pick(value)}
    >
      {/* Blanks at the beginning set an option in. */}
      <span className="min-w-0 flex-1 overflow-hidden text-ellipsis whitespace-pre">{label}</span>
      <Icon name="IconCheckmark2" className={cn(value !== selectedValue && "invisible")} />
    </CommandItem>
  );
  return (
    <Command shouldFilter={shouldFilter} {...highlight} label={searchPlaceholder} className="relative">
      <CommandInput placeholder={searchPlaceholder} value={inputValue} onValueChange={onInputValueChange} />
      {isLoading && (
        // At the end of the search row, and not for short waits: the options hold still while somebody types.
        <CommandLoading className="pointer-events-none absolute top-2.5 right-3 p-0 transition-opacity delay-300 starting:opacity-0">
          <Icon name="IconLoader" className="animate-spin" />
        </CommandLoading>
      )}
      <CommandList>
        {!isLoading && <CommandEmpty>{noResultsLabel}</CommandEmpty>}
        <CommandGroup>
          {shouldFilter === false ? (
            <GrowingRows rows={options} search={inputValue ?? ""}>
              {drawOption}
            </GrowingRows>
          ) : (
            // The command list only searches what it has drawn.
            options.map(drawOption)
          )}
        </CommandGroup>
      </CommandList>
    </Command>
  );
}
