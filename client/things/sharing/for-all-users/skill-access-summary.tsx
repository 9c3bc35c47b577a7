/*
 * Sums up a skill's permissions in a list that is only read: the organisation first, then the
 * public link, the groups and the users. A limited number of users stand in the list itself, and
 * the rest appear in a hover card behind a button that counts them. Entries of other kinds, such
 * as pending invitations, get no row.
 */
import type { ReactNode } from "react";
import type { CanvasPermission } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { capitalize, pluralize } from "@/client/core/format/words";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";

interface SkillAccessSummaryProps {
  readonly permissions: readonly CanvasPermission[];
  /**
   * Limits the users only; groups are all listed and don't count towards it.
   */
  readonly maxUsers?: number;
}

/** For whom a skill is installed when it is for everybody with access. */
export function SkillAccessSummary({ permissions, maxUsers = 4 }: SkillAccessSummaryProps) {
  const ofKind = (kind: CanvasPermission["grantee_type"]) =>
    permissions.filter(({ grantee_type }) => grantee_type === kind);
  // Only the first entry of this kind gets a row. With none this is undefined, and the row is left
  // out.
  const [organization] = ofKind("organization");
  const [publicLink] = ofKind("public");
  const groups = ofKind("group");
  const users = ofKind("user");
  // Of 6 users with a limit of 4, the first 4 are listed and these are the last 2, so the button
  // says "+2 more". With 4 or fewer this is empty and there is no button.
  const others = users.slice(maxUsers);
  // Looks only at the kinds that get a row, so the sentence about no one else never stands beside
  // one.
  const isEmpty = !organization && !publicLink && groups.length + users.length === 0;
  return (
    <section aria-label="Who has access" className="flex flex-col gap-2">
      <h3 className="font-medium text-secondary-foreground text-xs">Who has access</h3>
      {isEmpty && <p className="text-sm">No one else currently has access to this skill.</p>}
      {organization && <AccessRow icon="IconBuilding" name="Your organization" entry={organization} />}
      {publicLink && <AccessRow icon="IconGlobus" name="Anyone with the link" entry={publicLink} />}
      {groups.map((entry) => (
        <AccessRow
          key={entry.grantee_group?.id}
          icon="IconPeopleGroup2"
          name={entry.grantee_group?.name ?? "Group"}
          entry={entry}
        />
      ))}
      {users.slice(0, maxUsers).map(drawUser)}
      {others.length > 0 && (
        <HoverCard>
          <HoverCardTrigger
            render={
              <button type="button" className="w-fit rounded-sm text-secondary-foreground text-xs">
                +{others.length} more {pluralize("user", others.length)}
              </button>
            }
          />
          <HoverCardContent align="start" className="flex max-h-60 w-72 flex-col gap-2 overflow-y-auto">
            {others.map(drawUser)}
          </HoverCardContent>
        </HoverCard>
      )}
    </section>
  );
}

/**
 * Draws a user the same way in the list and in the hover card. It is handed to map directly, so a
 * second parameter would receive the index. An entry that carries no user has neither a name nor a
 * key and is skipped.
 */
function drawUser(entry: CanvasPermission): ReactNode {
  const user = entry.grantee_user;
  if (!user) return null;
  const name = userDisplayName(user);
  return (
    <AccessRow
      key={user.id}
      avatar={<UserAvatar src={user.profile_picture_url} fullName={name} alt="" fallbackColorKey={user.id} />}
      name={name}
      entry={entry}
    />
  );
}

interface AccessRowProps {
  /**
   * The icon wins if both are given. Users come with an avatar, the other rows with an icon.
   */
  readonly icon?: IconName;
  readonly avatar?: ReactNode;
  readonly name: string;
  readonly entry: CanvasPermission;
}

/**
 * Without a permission level the row ends after the name.
 */
function AccessRow({ icon, avatar, name, entry: { permission_level } }: AccessRowProps) {
  return (
    <div className="flex min-w-0 items-center gap-2 text-sm">
      <span className="flex size-5 shrink-0 items-center justify-center text-icon-stroke">
        {icon ? <Icon name={icon} /> : avatar}
      </span>
      <span className="min-w-0 flex-1 truncate">{name}</span>
      {permission_level && (
        <span className="text-secondary-foreground text-xs">{capitalize(permission_level)}</span>
      )}
    </div>
  );
}
