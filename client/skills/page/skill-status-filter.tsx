import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from "@/client/kit/menus/dropdown-menu-items";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import {
  currentSkillStatus,
  type SkillStatus,
  type SkillsPageSearch,
  skillStatusOptions,
} from "./skills-search";

interface SkillStatusFilterProps {
  readonly search: SkillsPageSearch;
  readonly onStatusChange: (status: SkillStatus) => void;
}

/** Chooses one view of the skills: a row of tabs or, where there is no room for it, a menu. */
export function SkillStatusFilter({ search, onStatusChange }: SkillStatusFilterProps) {
  const current = currentSkillStatus(search);
  const label = skillStatusOptions.find(({ value }) => value === current)?.label;
  return (
    <>
      <FilterTabs
        aria-label="Filter skills"
        items={skillStatusOptions}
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
            {skillStatusOptions.map(({ value, label }) => (
              <DropdownMenuRadioItem
                key={value}
                value={value}
                onSelect={() => {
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
