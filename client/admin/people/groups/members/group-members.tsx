/*
 * Lists the members of a group and, where it is editable, puts a field above them that searches
 * for people to add. The typed text drives the candidates, from which the members loaded so far
 * are left out. The candidates then go to the hook that changes the group, which looks up the
 * added person among them to show the new row before the server has answered. Removal starts at a
 * button in the row, which hands the focus to a neighbour first.
 */
import { type MouseEvent, useRef, useState } from "react";
import type { Group, User } from "@/api/types";
import { GROUPS_CATEGORY } from "@/client/admin/people/groups/groups-category";
import { userDisplayName } from "@/client/core/format/people";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ListRow } from "@/client/kit/lists/list-row";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { InputAutocomplete } from "@/client/kit/pickers/input-autocomplete";
import { useChangeGroupMembers, useGroupMembers } from "./use-group-members";
import { useMemberCandidates } from "./use-member-candidates";

interface GroupMembersProps {
  readonly group: Group;
  readonly editable: boolean;
  /**
   * Both queries wait for this: members are read only while it is true, candidates only if the
   * group is editable too.
   */
  readonly isOpen: boolean;
}

export function GroupMembers({ group, editable, isOpen }: GroupMembersProps) {
  const [text, setText] = useState("");
  // The person added last, whose row is scrolled into view once it is drawn. It stays set until
  // somebody else is added.
  const [addedId, setAddedId] = useState<string>();
  // The scrolling box, shared so that the loader at the end of the list measures against it and
  // not against the page.
  const list = useRef<HTMLElement>(null);
  const { query, members } = useGroupMembers(group, isOpen);
  const { candidates, isLoading } = useMemberCandidates(text, members ?? [], isOpen && editable);
  const { add, remove } = useChangeGroupMembers(group.id, candidates);

  // The text is the one from the moment of choosing, which the field has since cleared. If "ann"
  // was typed and the request fails, an empty field gets "ann" back, while a "bo" typed meanwhile
  // stays.
  const addMember = async (userId: string) => {
    // Set before the request, because the new row may be drawn while that is still under way.
    setAddedId(userId);
    try {
      await add(userId);
    } catch {
      // A toast has told why. The search goes on where it was, unless another has begun.
      setText((next) => next || text);
    }
  };

  return (
    <>
      {editable && (
        <InputAutocomplete
          selectedValue=""
          onSelectedValueChange={(userId) => userId && void addMember(userId)}
          searchValue={text}
          onSearchValueChange={setText}
          items={candidates.map((user) => ({
            value: user.id,
            label: userDisplayName(user),
            description: emailOf(user),
            icon: <Face user={user} />,
          }))}
          isLoading={isLoading}
          placeholder="Add a member by name or email..."
          emptyMessage={text.trim() ? "No matching members" : "No members to add"}
          clearOnSelect
        />
      )}
      <FadeScroll scrollRef={list} className="-mx-5 -mb-2 max-h-80 px-5">
        {drawMembers()}
      </FadeScroll>
    </>
  );

  function drawMembers() {
    // An error takes the place of the list only if there is nothing to show. When a later page or
    // a new reading fails, the members already loaded stay.
    if (!members && query.isError) {
      return (
        <ErrorState
          title="Failed to load members"
          error={query.error}
          onRetry={() => void query.refetch()}
          isRetrying={query.isFetching}
          analyticsCategory="group-members-error-state"
        />
      );
    }
    if (!members) {
      return (
        <div className="flex justify-center py-6 transition-opacity delay-300 starting:opacity-0">
          <Spinner size="sm" />
        </div>
      );
    }
    if (members.length === 0) {
      return <p className="py-6 text-center text-secondary-foreground text-sm">No members yet</p>;
    }
    return (
      <>
        <ul aria-label="Members">
          {members.map((user) => (
            <li key={user.id} ref={user.id === addedId ? bringIntoView : undefined}>
              <MemberRow user={user} onRemove={editable ? () => remove(user.id) : undefined} />
            </li>
          ))}
        </ul>
        <InfiniteListLoader
          hasNextPage={query.hasNextPage}
          isFetchingNextPage={query.isFetchingNextPage}
          fetchNextPage={query.fetchNextPage}
          loadingText="Loading more members..."
          scrollRootRef={list}
        />
      </>
    );
  }
}

/** Who is new stands at the end of the list, which may be out of sight. */
function bringIntoView(row: HTMLLIElement | null): void {
  // As a ref callback this gets null when the row goes away. Being one function outside the
  // component, it isn't called again on each render, so the list doesn't jump back while somebody
  // scrolls; "nearest" leaves a row alone that is already in full view.
  row?.scrollIntoView({ block: "nearest" });
}

interface MemberRowProps {
  readonly user: User;
  readonly onRemove: (() => void) | undefined;
}

function MemberRow({ user, onRemove }: MemberRowProps) {
  const name = userDisplayName(user);
  // The focus moves before the removal, since the row disappears at once and would take the
  // focused button with it. The next row is preferred and the last row falls back to the one
  // before; with a single member there is neither, and the focus isn't moved.
  const removeAndMoveOn = ({ currentTarget }: MouseEvent<HTMLElement>) => {
    const row = currentTarget.closest("li");
    const next = row?.nextElementSibling ?? row?.previousElementSibling;
    next?.querySelector("button")?.focus();
    onRemove?.();
  };
  return (
    <ListRow
      size="sm"
      icon={<Face user={user} />}
      title={name}
      detail={emailOf(user)}
      trailing={
        onRemove && (
          <IconButton
            label={`Remove ${name}`}
            size="iconXs"
            className="text-icon-stroke"
            onClick={removeAndMoveOn}
            analyticsId="group-remove-member"
            analyticsCategory={GROUPS_CATEGORY}
          >
            <Icon name="IconCrossSmall" />
          </IconButton>
        )
      }
    />
  );
}

/** A bot's address is only a technical one. */
function emailOf({ type, email }: User): string | null | undefined {
  return type === "bot" ? null : email;
}

/**
 * The alt text is empty because the name already stands beside the picture, and a screen reader
 * would say it twice.
 */
function Face({ user }: { readonly user: User }) {
  return (
    <UserAvatar
      size="xl"
      src={user.profile_picture_url}
      fullName={userDisplayName(user)}
      alt=""
      fallbackColorKey={user.id}
    />
  );
}
