import type { SortDirection } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";

/** One way to sort a list, with what the list's address and request say for it. */
export interface SortOption {
  readonly id: string;
  readonly label: string;
  readonly sort_by: string;
  readonly sort_direction: SortDirection;
}

/** How a list is sorted, as its address says; both empty when nobody chose. */
export interface SortSearch {
  readonly sort_by?: string | undefined;
  readonly sort_direction?: SortDirection | undefined;
}

/** The option that the address names, else the default one, which the address leaves out. */
export function currentSortOption<Option extends SortOption>(
  options: readonly Option[],
  { sort_by, sort_direction }: SortSearch,
  defaultOption: Option | undefined = options[0],
): Option | undefined {
  return (
    options.find((option) => option.sort_by === sort_by && option.sort_direction === sort_direction) ??
    defaultOption
  );
}

interface SortMenuProps<Option extends SortOption> {
  readonly options: readonly Option[];
  readonly value: Option | undefined;
  readonly onValueChange: (option: Option) => void;
  /** The menu's controls report as this, a hyphen and "sort-trigger" or "sort-button". */
  readonly analyticsIdPrefix: string;
  readonly analyticsCategory: string;
  readonly className?: string | undefined;
  /** Hides the words where there is no room for them, such as "max-lg:hidden". */
  readonly labelClassName?: string | undefined;
}

/** Chooses how a list is sorted. Stands last over the list: its words end on the page's margin. */
export function SortMenu<Option extends SortOption>({
  options,
  value,
  onValueChange,
  analyticsIdPrefix,
  analyticsCategory,
  className,
  labelClassName,
}: SortMenuProps<Option>) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId={`${analyticsIdPrefix}-sort-trigger`}
        analyticsCategory={analyticsCategory}
        render={
          <Button
            variant="ghost"
            size="compact"
            aria-label={`Sort: ${value?.label ?? ""}`}
            analyticsId={`${analyticsIdPrefix}-sort-button`}
            analyticsCategory={analyticsCategory}
            className={cn("-mr-2 font-normal text-secondary-foreground", className)}
          />
        }
      >
        <Icon name="IconArrowBottomTop" size={14} className="text-icon-stroke" />
        <span className={labelClassName}>{value?.label}</span>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="min-w-40">
        <DropdownMenuRadioGroup value={value?.id}>
          {options.map((option) => (
            <DropdownMenuRadioItem
              key={option.id}
              value={option.id}
              onSelect={() => {
                if (option.id !== value?.id) onValueChange(option);
              }}
            >
              {option.label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
