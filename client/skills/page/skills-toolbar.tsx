/*
 * Turns the toolbar's controls into changes of the page's address: each builds a whole new search
 * from the current one and hands it to onSearchChange. The view decides which controls there are:
 * "discovery" has neither this search field nor the order, and "builtin" has only the field. The
 * outer element is the container whose width decides between the filter's tabs and menu and
 * whether the label of the order is shown.
 */
import { useRef } from "react";
import {
  ExpandingSearchInput,
  type ExpandingSearchInputHandle,
} from "@/client/kit/lists/expanding-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { useFindShortcuts } from "@/client/kit/lists/use-find-shortcuts";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { SkillStatusFilter } from "./skill-status-filter";
import { currentSkillSort, type SkillsPageProps, skillSortOptions, withSkillStatus } from "./skills-search";
import { useSkillStatus } from "./use-skill-status";

interface SkillsToolbarProps extends SkillsPageProps {
  /** Whether what is searched for is on its way. */
  readonly isSearching: boolean;
}

/** Chooses a view of the skills, searches and sorts them. */
export function SkillsToolbar({ search, onSearchChange, isSearching }: SkillsToolbarProps) {
  const { status } = useSkillStatus(search);
  // The sections of the two views named here take no order from the address, so a sort menu would
  // change nothing in them.
  const isOrganization = status !== "discovery" && status !== "builtin";
  return (
    <div className="@container shrink-0">
      <ListToolbar
        end={
          <>
            {status !== "discovery" && (
              <SkillSearchField search={search} onSearchChange={onSearchChange} isSearching={isSearching} />
            )}
            {isOrganization && (
              <SortMenu
                options={skillSortOptions}
                value={currentSkillSort(search)}
                onValueChange={({ id, sort_by, sort_direction }) =>
                  onSearchChange({
                    ...search,
                    ...(id === "updated"
                      ? { sort_by: undefined, sort_direction: undefined }
                      : { sort_by, sort_direction }),
                  })
                }
                analyticsIdPrefix="skills"
                analyticsCategory="skills"
                labelClassName="@max-3xl:hidden"
              />
            )}
          </>
        }
      >
        <SkillStatusFilter
          search={search}
          onStatusChange={(status) => onSearchChange(withSkillStatus(search, status))}
        />
      </ListToolbar>
    </div>
  );
}

/**
 * A search replaces the current history entry, so going back doesn't step through each text
 * searched for. An emptied field gives undefined rather than "", which drops the query from the
 * search.
 */
function SkillSearchField({ search, onSearchChange, isSearching }: SkillsToolbarProps) {
  const field = useRef<ExpandingSearchInputHandle>(null);
  // The handle is read when the shortcut is used, because the ref is still null during the first
  // render.
  useFindShortcuts(() => field.current?.focus());
  return (
    <ExpandingSearchInput
      ref={field}
      roomBy="toolbar"
      label="Search skills"
      initialValue={search.query}
      onSearch={(text) => onSearchChange({ ...search, query: text || undefined }, { replace: true })}
      isLoading={isSearching}
      analyticsId="skills-search-input"
      analyticsCategory="skills-list"
    />
  );
}
