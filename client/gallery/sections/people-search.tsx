/*
 * Shows the search for people and groups, the label of a person in several forms, and group icons
 * with different inputs. The search and the person labels use real queries, so what they show
 * depends on the signed-in account. `Search` hands its text to the query hook and narrows whatever
 * older rows come back until the new answer arrives. `OnePerson` looks up a fixed list of ids
 * instead.
 */
import { useState } from "react";
import { userDisplayName } from "@/client/core/format/people";
import { pluralize } from "@/client/core/format/words";
import { usePeopleSearch } from "@/client/core/queries/use-people-search";
import { useUsersByIds } from "@/client/core/queries/users";
import { Specimen } from "@/client/gallery/specimen";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Input } from "@/client/kit/forms/input";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { PeopleSearchStatus } from "@/client/kit/people/people-search-status";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";

function PeopleSearch() {
  return (
    <>
      <Specimen
        title="People and groups"
        note="Type quickly: what was found before stays until the answer is there."
        className="block"
      >
        <Search />
      </Specimen>
      <Specimen title="One person" className="items-start gap-8">
        <OnePerson />
      </Specimen>
      <Specimen title="Groups">
        <GroupIcon iconUrl="/korvel-mark.svg" icon="IconBell2" />
        <GroupIcon icon="IconBell2" />
        <GroupIcon icon="🛠️" />
        <GroupIcon />
        <GroupIcon className="size-6" icon="🏢" />
      </Specimen>
    </>
  );
}

function Search() {
  const [text, setText] = useState("");
  const { users, groups, isSearching, hasEarlierResults } = usePeopleSearch(text, { includeGroups: true });
  // While the rows still belong to an earlier text, they are narrowed here by name: with "ana"
  // typed over the results for "an", Ana stays and Dan goes. Once the answer fits the text, every
  // row passes, so a match that does not show in the name is not thrown away. An empty text is
  // contained in every name.
  const fits = (name: string) => !hasEarlierResults || name.toLowerCase().includes(text.trim().toLowerCase());
  // Before the first answer `data` is undefined, and the fallback to an empty list keeps the
  // counting and mapping below simple.
  const people = users.data?.data.filter((user) => fits(userDisplayName(user))) ?? [];
  const teams = groups.data?.data.filter(({ name }) => fits(name)) ?? [];
  // Counted after the narrowing. If none of the earlier rows fit and a search is still running,
  // the list shows the loading state; "nothing found" has to wait until the search is over.
  const isEmpty = people.length + teams.length === 0;
  return (
    <div className="flex max-w-sm flex-col gap-2">
      <Input
        type="search"
        size="sm"
        aria-label="Search people and groups"
        placeholder="Search people and groups"
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <ul className="h-80 overflow-y-auto rounded-lg border border-border p-1" aria-busy={isSearching}>
        {teams.map((group) => (
          <li key={group.id} className="flex items-center gap-2 px-2 py-1.5 text-sm">
            <span className="flex size-6 items-center justify-center">
              <GroupIcon icon={group.icon} iconUrl={group.icon_url} />
            </span>
            {group.name}
            <span className="text-muted-foreground">
              {group.member_count} {pluralize("member", group.member_count ?? 0)}
            </span>
          </li>
        ))}
        {people.map((user) => (
          <li key={user.id} className="px-2 py-1.5 text-sm">
            <UserAvatarLabel user={user} size="small" showRole={false} showEmail showHoverCard />
          </li>
        ))}
        {users.error ? (
          <ErrorState error={users.error} onRetry={() => void users.refetch()} showContactSupport={false} />
        ) : (
          <PeopleSearchStatus isLoading={isEmpty && isSearching} isEmpty={isEmpty && !isSearching} />
        )}
      </ul>
    </div>
  );
}

/**
 * Kept outside the component so that the hook receives the same array on every render.
 */
const IDS = ["user_ana", "user_bot_triage"];

function OnePerson() {
  const { usersById, isLoading } = useUsersByIds(IDS);
  // An empty map has two meanings: nothing is drawn while loading, and the hint to sign in appears
  // only afterwards. If just one of the ids is found, that person is shown without a hint.
  if (usersById.size === 0) return isLoading ? null : "Sign in to Northwind to see people here.";
  return [...usersById.values()].map((user) => (
    <div key={user.id} className="flex flex-col gap-4">
      <UserAvatarLabel user={user} role="Can edit" showEmail />
      <UserAvatarLabel user={user} role="Can edit" size="small" initialsCount={1} />
      <UserAvatarLabel user={user} showName={false} showRole={false} showHoverCard />
    </div>
  ));
}

export default { title: "People search", view: PeopleSearch };
