/*
 * Draws the searchable list of groups, each as a row that opens to its restrictions. The caller
 * owns the query and the search text, while the hooks at the end work out which groups to show,
 * which rows are open and when to scroll. A group to which a link led is fetched by itself, so
 * that it can be shown before its page has been loaded. What stands below the search field is
 * chosen in a fixed order: error, spinner, empty note, then the rows.
 */
import { type RefObject, useEffect, useRef, useState } from "react";
import type { Group, LabelledRestrictionPolicy } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { restrictionSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/restrictions";
import { GroupRestrictionRow } from "./group-restriction-row";
import { RestrictionsSectionTitle } from "./restrictions-section-title";
import type { GroupRestrictionSearch } from "./use-group-restriction-search";

interface GroupRestrictionsSectionProps {
  readonly disabledReason: string | null;
  /** The group to which a link led. */
  readonly selectedGroupId: string | undefined;
  /** The organisation's own policy. */
  readonly defaultPolicy: LabelledRestrictionPolicy | null | undefined;
  readonly groupList: GroupRestrictionSearch;
  /** False until the organisation's policy and what it speaks of are there. */
  readonly isReady: boolean;
}

/** Each group with what holds for its members in place of the organisation's restrictions. */
export function GroupRestrictionsSection({
  disabledReason,
  selectedGroupId,
  defaultPolicy,
  groupList: { query, searchQuery, setSearchQuery },
  isReady,
}: GroupRestrictionsSectionProps) {
  // Stays undefined until a first page has come, which sets "still loading" apart from "no
  // groups".
  const listed = query.data?.pages.flatMap(({ data }) => data);
  const groups = useShownGroups(listed, selectedGroupId, searchQuery !== "");
  const [openGroups, setGroupOpen] = useOpenGroups(selectedGroupId);
  const isSelectedShown = isReady && groups.some(({ id }) => id === selectedGroupId);
  const selectedRow = useScrollOnce(selectedGroupId, isSelectedShown);

  // The search field shows that it is busy while the rows are fetched anew, but not while a
  // further page loads, as the button under the list tells that.
  return (
    <>
      <RestrictionsSectionTitle setting={entries.groups} isReady={isReady} />
      <SettingsSectionContent>
        <div className="flex items-center justify-between gap-3 py-4">
          <ListSearchInput
            placeholder="Search groups..."
            initialValue={searchQuery}
            onSearch={setSearchQuery}
            isLoading={query.isRefetching && !query.isFetchingNextPage}
            analyticsId="group-restrictions-search"
            analyticsCategory="org-restrictions"
          />
          <AppLink
            to="/settings/org/groups"
            variant="outline"
            size="sm"
            analyticsId="restrictions-to-groups"
            analyticsCategory="org-restrictions"
            className="shrink-0"
          >
            Manage groups
          </AppLink>
        </div>
        {drawGroups()}
      </SettingsSectionContent>
    </>
  );

  function drawGroups() {
    // Only a failure with nothing to show replaces the list. If a later fetch fails, the groups
    // already loaded remain.
    if (!listed && query.isError) {
      return (
        <ErrorState
          title="Failed to load groups"
          error={query.error}
          onRetry={() => void query.refetch()}
          isRetrying={query.isFetching}
          analyticsCategory="org-group-restrictions-error-state"
        />
      );
    }
    // The rows wait for the organisation's policy too, as each group without its own falls back to
    // it.
    if (!listed || !isReady) {
      return (
        <div className="flex justify-center pt-2 pb-6">
          <Spinner size="sm" />
        </div>
      );
    }
    // Looks at the shown groups rather than the listed ones, because the linked group can be there
    // while the list is empty.
    if (groups.length === 0) {
      return (
        <p className="pt-2 pb-6 text-center text-secondary-foreground text-sm">
          {searchQuery
            ? "No groups match your search."
            : "No groups yet. Create groups from the Groups settings page."}
        </p>
      );
    }
    // Only the linked group's row gets the ref, so the scroll hook has a single element to deal
    // with.
    return (
      <>
        <ul aria-label={entries.groups.label} className="-mx-4 border-border border-t">
          {groups.map((group) => (
            <GroupRestrictionRow
              key={group.id}
              ref={group.id === selectedGroupId ? selectedRow : undefined}
              group={group}
              defaultPolicy={defaultPolicy}
              isOpen={openGroups.has(group.id)}
              onOpenChange={(isOpen) => setGroupOpen(group.id, isOpen)}
              disabledReason={disabledReason}
            />
          ))}
        </ul>
        {query.hasNextPage && (
          <Button
            variant="outline"
            size="sm"
            className="my-3 self-center"
            disabled={query.isFetchingNextPage}
            analyticsId="group-restrictions-load-more"
            analyticsCategory="org-restrictions"
            onClick={() => void query.fetchNextPage()}
          >
            {query.isFetchingNextPage ? "Loading..." : "Load more groups"}
          </Button>
        )}
      </>
    );
  }
}

/** The group to which a link led stands before the others until their pages reach it. */
function useShownGroups(
  listed: readonly Group[] = [],
  selectedGroupId: string | undefined,
  isSearching: boolean,
): readonly Group[] {
  // Hooks can't be skipped, so `enabled` holds the request back when there is no link.
  const selected = useApiQuery(
    "get",
    "/groups/{group_id}",
    { params: { path: { group_id: selectedGroupId ?? "" } } },
    { enabled: selectedGroupId !== undefined },
  ).data?.data;
  // Once a loaded page contains the group, the listed one takes over. Otherwise it would be drawn
  // twice under the same key. With pages of ten, the twelfth group stands on top until the second
  // page arrives.
  const isListed = listed.some(({ id }) => id === selected?.id);
  // During a search the linked group is not added, as it may not match.
  return !selected || isSearching || isListed ? listed : [selected, ...listed];
}

function useOpenGroups(selectedGroupId: string | undefined) {
  const [openGroups, setOpenGroups] = useState<ReadonlySet<string>>(new Set());
  // The linked group that has already been opened. Without it, a row that somebody closes would be
  // opened again by the next render.
  const [opened, setOpened] = useState<string>();
  // Makes a new set each time, since React ignores a state that is the same object. Starting from
  // the latest set keeps several changes in one go from overwriting each other.
  const setGroupOpen = (id: string, isOpen: boolean) =>
    setOpenGroups((groups) =>
      isOpen ? new Set([...groups, id]) : new Set([...groups].filter((other) => other !== id)),
    );
  // Runs during rendering, so the row is open from the first paint. Noting the id makes the
  // condition false on the next pass, which ends the repetition. When the link goes away,
  // undefined is noted, so the same link can open its row again later.
  if (selectedGroupId !== opened) {
    setOpened(selectedGroupId);
    if (selectedGroupId) setGroupOpen(selectedGroupId, true);
  }
  return [openGroups, setGroupOpen] as const;
}

/** Brings the selected group's row into view when it first appears. Afterwards the page stays where people scroll it. */
function useScrollOnce(groupId: string | undefined, isShown: boolean): RefObject<HTMLLIElement | null> {
  const row = useRef<HTMLLIElement>(null);
  // A ref rather than state, as noting the id needs no new render.
  const scrolledTo = useRef<string>(undefined);
  useEffect(() => {
    // A group already noted is not scrolled to again when its row disappears and returns, for
    // instance through a search. A link to another group has a different id and passes.
    if (!isShown || scrolledTo.current === groupId) return;
    scrolledTo.current = groupId;
    if (row.current) scrollSmoothly(row.current, "start");
  }, [groupId, isShown]);
  return row;
}
