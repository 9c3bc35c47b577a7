import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import type { User } from "@/api/types";
import { getErrorMessage } from "@/client/core/api/api-error";
import { type UserFilters, userByIdKey } from "@/client/core/queries/users";
import { Command, CommandGroup, CommandInput, CommandList } from "@/client/kit/commands/command";
import { useHighlightedRow } from "@/client/kit/commands/use-highlighted-row";
import { FilterChoice } from "@/client/kit/filters/filter-popover";
import { PeopleSearchStatus } from "@/client/kit/people/people-search-status";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";
import { useGranteeSearch } from "./use-grantee-search";

interface PeopleChoicesProps {
  readonly selected: readonly string[];
  readonly onToggle: (id: string) => void;
  /** Who is found beside active people. */
  readonly userFilters: UserFilters;
  /** One person, or several together. */
  readonly kind?: "one" | "several";
  /** Each person's row reports as this, a hyphen and their id. */
  readonly analyticsId: string;
  /** Choices above the people, with their values in their order. */
  readonly first?: { readonly values: readonly string[]; readonly content: ReactNode };
  /** Stands under the list. */
  readonly children?: ReactNode;
}

/** People to choose from in a filter. Searches while it is on screen, which is while the filter is open. */
export function PeopleChoices({
  selected,
  onToggle,
  userFilters,
  kind = "several",
  analyticsId,
  first,
  children,
}: PeopleChoicesProps) {
  const [text, setText] = useState("");
  const queryClient = useQueryClient();
  const { users, isLoading, error } = useGranteeSearch(text, { userFilters });
  const highlight = useHighlightedRow([...(first?.values ?? []), ...users.map(({ id }) => id)]);
  const toggle = (user: User) => {
    // The chip names them at once.
    queryClient.setQueryData(userByIdKey(user.id), user);
    onToggle(user.id);
  };
  return (
    <Command shouldFilter={false} label="People" {...highlight}>
      <CommandInput placeholder="Search people..." value={text} onValueChange={setText} />
      <CommandList>
        {first?.content}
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
                kind={kind}
                isSelected={selected.includes(user.id)}
                onToggle={() => toggle(user)}
                analyticsId={`${analyticsId}-${user.id}`}
              >
                <UserAvatarLabel user={user} showRole={false} size="small" initialsCount={1} />
              </FilterChoice>
            ))}
        </CommandGroup>
      </CommandList>
      {children}
    </Command>
  );
}

/** What a chip says of chosen people: their names as far as they are known, then how many there are besides. */
export function chosenNames(
  ids: readonly string[],
  usersById: ReadonlyMap<string, User>,
  nameOf: (user: User) => string,
): string[] {
  const known = ids.map((id) => usersById.get(id)).filter((user) => user !== undefined);
  const unknown = ids.length - known.length;
  return [...known.map(nameOf), ...(unknown > 0 ? [`${unknown} more`] : [])];
}
