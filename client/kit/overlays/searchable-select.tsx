import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { FIELD_EDGE_CLASSES } from "@/client/kit/forms/field-edge";
import { Icon } from "@/client/kit/icons/icon";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";
import { Popover, PopoverContent, PopoverTrigger } from "./popover";
import { SearchableSelectList, type SearchableSelectListProps } from "./searchable-select-list";

const WIDTHS = {
  sm: "w-[200px]",
  md: "w-[300px]",
  lg: "w-[400px]",
  full: "w-full",
  auto: "",
};

type Width = keyof typeof WIDTHS;

export interface SearchableSelectProps extends Omit<SearchableSelectListProps, "onClose">, AnalyticsProps {
  /** Of the button, for its label. */
  id?: string | undefined;
  /** Shown on the button while nothing is selected. */
  emptyLabel: string;
  width?: Width;
  /** As wide as the button unless given; `full` and `auto` follow the button too. */
  popoverWidth?: Width;
  isDisabled?: boolean;
}

/** A button that shows the chosen option and opens a searchable list of all of them. */
export function SearchableSelect({
  id,
  emptyLabel,
  width = "sm",
  popoverWidth = width,
  isDisabled = false,
  analyticsId,
  analyticsCategory,
  ...list
}: SearchableSelectProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { options, selectedValue } = list;
  const label = selectedValue ? options.find((option) => option.value === selectedValue)?.label : emptyLabel;
  const handleOpenChange = (open: boolean) => {
    setIsOpen(open);
    // A search of the last time would hide most options.
    if (open) list.onInputValueChange?.("");
  };
  const isAsWideAsTrigger = popoverWidth === "full" || popoverWidth === "auto";

  return (
    <Popover open={isOpen} onOpenChange={handleOpenChange}>
      <PopoverTrigger
        id={id}
        analyticsId={analyticsId}
        analyticsCategory={analyticsCategory}
        disabled={isDisabled}
        render={
          <Button
            variant="outline"
            size="sm"
            role="combobox"
            // Its text is its value, not its name; a label names it by its id.
            aria-label={id ? undefined : emptyLabel}
            aria-expanded={isOpen}
            disabled={isDisabled}
            className={cn("max-w-full justify-between", FIELD_EDGE_CLASSES, WIDTHS[width])}
          >
            <span className={cn("truncate", !selectedValue && "text-muted-foreground")}>{label}</span>
            <Icon name="IconChevronBottom" className="shrink-0 opacity-50" />
          </Button>
        }
      />
      <PopoverContent
        aria-label={emptyLabel.replace(/\.{3}$/, "")}
        className={cn("p-0", isAsWideAsTrigger ? "w-(--anchor-width)" : WIDTHS[popoverWidth])}
      >
        <SearchableSelectList {...list} onClose={() => setIsOpen(false)} />
      </PopoverContent>
    </Popover>
  );
}
