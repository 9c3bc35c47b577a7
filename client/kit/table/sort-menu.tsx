import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import type { SortOption } from "./sort-options";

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
              // Also the one that is shown: it may stand there only because nobody has chosen yet.
              onSelect={() => onValueChange(option)}
            >
              {option.label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
