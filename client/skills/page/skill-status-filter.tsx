/*
 * Offers the page's views twice from the same options and current value: as tabs in a wide
 * container and as a radio menu in a narrow one. Both are rendered and container query classes
 * hide one of them, so an ancestor has to be a query container. No choice is stored here: it goes
 * out through onStatusChange and comes back as a new search.
 */
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import type { SkillStatus, SkillsPageSearch } from "./skills-search";
import { useSkillStatus } from "./use-skill-status";

interface SkillStatusFilterProps {
  readonly search: SkillsPageSearch;
  readonly onStatusChange: (status: SkillStatus) => void;
}

/** Chooses one view of the skills: a row of tabs or, where there is no room for it, a menu. */
export function SkillStatusFilter({ search, onStatusChange }: SkillStatusFilterProps) {
  // "all" is among the options whatever features are on, and the hook falls back to it, so a label
  // is found for the current view.
  const { status: current, options } = useSkillStatus(search);
  const label = options.find(({ value }) => value === current)?.label;
  return (
    <>
      <FilterTabs
        aria-label="Filter skills"
        items={options}
        value={current}
        onValueChange={onStatusChange}
        analyticsIdPrefix="skills-status-filter"
        className="-ml-2 @max-3xl:hidden"
      />
      <DropdownMenu>
        <DropdownMenuTrigger
          analyticsId="skills-status-filter-trigger"
          analyticsCategory="skills"
          render={
            <FilterTriggerButton
              prefix="Show:"
              value={label}
              active={current !== "all"}
              aria-label={`Filter skills: ${label}`}
              analyticsId="skills-status-filter-button"
              analyticsCategory="skills"
              className="@3xl:hidden"
            />
          }
        />
        <DropdownMenuContent align="start" className="min-w-40">
          <DropdownMenuRadioGroup value={current}>
            {options.map(({ value, label }) => (
              <DropdownMenuRadioItem
                key={value}
                value={value}
                onSelect={() => {
                  // Choosing the current view again leaves the address alone. With two statuses in
                  // it, which read as "all", choosing All keeps both there.
                  if (value !== current) onStatusChange(value);
                }}
              >
                {label}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        </DropdownMenuContent>
      </DropdownMenu>
    </>
  );
}
