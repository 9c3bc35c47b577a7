/*
 * Draws the rows of a listing's audience: the admins, a person or a group. Each kind of row finds
 * its name and picture and hands them to AudienceEntryRow, which adds the warning and the remove
 * button in a shared frame. Persons and groups are looked up by id, so their rows first appear
 * under a substitute name and change once the answer is there. Removing is left to the caller
 * through onRemove.
 */
import { useQuery } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";
import { GrantRowFrame, GrantRowText } from "@/client/things/sharing/grants/grant-row";
import { groupQueryOptions } from "./use-audience-names";

interface RowProps {
  /** Stands before the button that removes the row. */
  readonly warning: ReactNode;
  /**
   * Called on the click itself, with no question asked first.
   */
  readonly onRemove: () => void;
}

interface AudienceEntryRowProps extends RowProps {
  /**
   * Names the row and, as "Remove Admins", its button, so that the buttons of several rows can be
   * told apart by ear.
   */
  readonly label: string;
  readonly children: ReactNode;
}

/** One of those to whom a listing is offered. Draws an `li`. */
export function AudienceEntryRow({ label, warning, onRemove, children }: AudienceEntryRowProps) {
  return (
    <GrantRowFrame
      name={label}
      control={
        <>
          {warning}
          <IconButton
            label={`Remove ${label}`}
            size="iconXs"
            analyticsId="remove-agent-template-audience"
            analyticsCategory={PUBLISHING_CATEGORY}
            onClick={onRemove}
          >
            <Icon name="IconTrashCan" />
          </IconButton>
        </>
      }
    >
      {children}
    </GrantRowFrame>
  );
}

interface AudienceEntryTextProps {
  readonly title: string;
  readonly detail?: string | null | undefined;
}

export function AudienceEntryText({ title, detail }: AudienceEntryTextProps) {
  return <GrantRowText name={title} detail={detail} />;
}

/**
 * Needs no lookup, as there is only one such entry and its texts are fixed.
 */
export function AdminsAudienceRow(props: RowProps) {
  return (
    <AudienceEntryRow {...props} label="Admins">
      <IconTile round icon="IconPeopleGear" />
      <AudienceEntryText title="Admins" detail="Organization admins" />
    </AudienceEntryRow>
  );
}

/**
 * Takes out userId and passes the other props on, so the warning and onRemove reach the frame
 * unchanged.
 */
export function UserAudienceRow({ userId, ...props }: RowProps & { readonly userId: string }) {
  const user = useUsersByIds([userId]).usersById.get(userId);
  // An empty display name falls back too, which ?? would let through; the row and its remove
  // button would then have no name.
  const name = (user && userDisplayName(user)) || "Selected person";
  // Somebody whose display name is their email address gets no detail, or the address would stand
  // there twice. The colour goes by id, so it doesn't change when the name arrives.
  return (
    <AudienceEntryRow {...props} label={name}>
      <UserAvatar
        size="xl"
        src={user?.profile_picture_url}
        fullName={name}
        fallbackColorKey={userId}
        alt=""
      />
      <AudienceEntryText title={name} detail={user?.email === name ? null : user?.email} />
    </AudienceEntryRow>
  );
}

export function GroupAudienceRow({ groupId, ...props }: RowProps & { readonly groupId: string }) {
  // Undefined while the group is loading and when the request fails, so the row has to do without
  // it.
  const group = useQuery(groupQueryOptions(groupId)).data?.data;
  // The id keeps unnamed groups apart: "g1" shows as "Group g1" until its name is known.
  const name = group?.name ?? `Group ${groupId}`;
  return (
    <AudienceEntryRow {...props} label={name}>
      <IconTile round>
        <GroupIcon icon={group?.icon} iconUrl={group?.icon_url} />
      </IconTile>
      <AudienceEntryText title={name} detail="Group" />
    </AudienceEntryRow>
  );
}
