import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { User } from "@/api/types";
import { useGranteeSearch } from "@/client/admin/people/lookup/use-grantee-search";
import { getErrorMessage } from "@/client/core/api/api-error";
import { userDisplayName } from "@/client/core/format/people";
import { userByIdKey, useUsersByIds } from "@/client/core/queries/users";
import { Command, CommandGroup, CommandInput, CommandList } from "@/client/kit/commands/command";
import { useHighlightedRow } from "@/client/kit/commands/use-highlighted-row";
import { PeopleSearchStatus } from "@/client/kit/people/people-search-status";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";
import { ClearSelections, FilterChoice, FilterPopover } from "./filter-popover";
import { selectionLabel, toggled } from "./selections";

const ID = "audit-events-user-filter";

/** Events tell of bots and of people who have left, too. */
const EVERYBODY = { type: null, status: null };

interface AuditEventsUserFilterProps {
  readonly selectedUserIds: readonly string[];
  readonly onSelectedUserIdsChange: (ids: string[]) => void;
}

/** Narrows events to what some people did. */
export function AuditEventsUserFilter({
  selectedUserIds: selected,
  onSelectedUserIdsChange: onChange,
}: AuditEventsUserFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { usersById } = useUsersByIds(selected);
  const hasSelection = selected.length > 0;
  return (
    <FilterPopover
      analyticsId={ID}
      open={isOpen}
      onOpenChange={setIsOpen}
      chip={{
        label: "User",
        prefix: "User:",
        value: selectionLabel(selectedNames(selected, usersById)),
        truncateValue: true,
        clearLabel: "Clear user filter",
        onClear: hasSelection ? () => onChange([]) : undefined,
      }}
    >
      <PeopleChoices selected={selected} onToggle={(id) => onChange(toggled(selected, id))}>
        {hasSelection && <ClearSelections analyticsId={ID} onClear={() => onChange([])} />}
      </PeopleChoices>
    </FilterPopover>
  );
}

function selectedNames(ids: readonly string[], usersById: ReadonlyMap<string, User>): string[] {
  const known = ids.map((id) => usersById.get(id)).filter((user) => user !== undefined);
  const unknown = ids.length - known.length;
  return [...known.map(userDisplayName), ...(unknown > 0 ? [`${unknown} more`] : [])];
}

interface PeopleChoicesProps {
  readonly selected: readonly string[];
  readonly onToggle: (id: string) => void;
  readonly children: React.ReactNode;
}

/** Searches while it is on screen, which is while the filter is open. */
function PeopleChoices({ selected, onToggle, children }: PeopleChoicesProps) {
  const [text, setText] = useState("");
  const queryClient = useQueryClient();
  const { users, isLoading, error } = useGranteeSearch(text, { userFilters: EVERYBODY });
  const highlight = useHighlightedRow(users.map(({ id }) => id));
  const toggle = (user: User) => {
    // The chip names them at once.
    queryClient.setQueryData(userByIdKey(user.id), user);
    onToggle(user.id);
  };
  return (
    <Command shouldFilter={false} label="People" {...highlight}>
      <CommandInput placeholder="Search people..." value={text} onValueChange={setText} />
      <CommandList>
        <CommandGroup heading="People">
          {error ? (
            <p role="alert" className="px-2 py-4 text-center text-muted-foreground text-sm">
              {getErrorMessage(error)}
            </p>
          ) : (
            <PeopleSearchStatus isLoading={isLoading} isEmpty={users.length === 0} />
          )}
          {!isLoading &&
            users.map((user) => (
              <FilterChoice
                key={user.id}
                value={user.id}
                isSelected={selected.includes(user.id)}
                onToggle={() => toggle(user)}
                analyticsId={`${ID}-${user.id}`}
              >
                <UserAvatarLabel user={user} showRole={false} size="small" />
              </FilterChoice>
            ))}
        </CommandGroup>
      </CommandList>
      {children}
    </Command>
  );
}
