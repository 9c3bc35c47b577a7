/*
 * Shows one person of an access list as a row: a linked avatar and name, beside the control for
 * their level. The row passes its props on whole to `UserLevel`, which settles whether the level
 * can be changed. A pick in the menu goes through the confirm hook first and reaches `update` only
 * after a yes. The row keeps no level of its own, so what it shows follows `entry`.
 */
import type { ReactNode } from "react";
import type { CanvasPermission, PermissionLevel, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCardForUser } from "@/client/kit/people/user-hover-card";
import { useConfirmGrantChange } from "@/client/things/sharing/model/use-confirm-grant-change";
import { GrantRowFrame, GrantRowText } from "./grant-row";
import { GranteeLevelMenu, ReadOnlyPermissionLevel } from "./permission-level";

/**
 * Null takes the access away. The result may be a promise or a plain value, since the caller here
 * awaits it and then ignores it.
 */
export type UpdateUserPermission = (userId: string, level: PermissionLevel | null) => unknown;

interface UserGrantRowProps {
  readonly entry: CanvasPermission;
  readonly user: User;
  readonly detail: ReactNode;
  readonly levels: readonly PermissionLevel[];
  /** What is shared, inside a sentence: "canvas". */
  readonly entityLabel: string;
  readonly analyticsCategory: string;
  /**
   * Without it the level can't be changed from this row, even if the entry itself is mutable.
   */
  readonly update?: UpdateUserPermission | undefined;
  /** Where levels stand only if they can be changed. */
  readonly isNarrow?: boolean;
  readonly onNavigateToUserProfile?: (() => void) | undefined;
  /** A further control on the row. */
  readonly action?: ReactNode;
}

/** One person who has access. */
export function UserGrantRow(props: UserGrantRowProps) {
  const { user, detail, isNarrow, analyticsCategory } = props;
  // While the session has no user, `me?.id` is undefined and equals no id, so no row is marked
  // "(you)".
  const { user: me } = useSession();
  const name = userDisplayName(user);
  return (
    <GrantRowFrame
      name={name}
      control={
        <>
          {props.action}
          <UserLevel {...props} />
        </>
      }
    >
      <ProfileLink
        user={user}
        name={user.id === me?.id ? `${name} (you)` : name}
        detail={detail}
        isNarrow={isNarrow}
        analyticsCategory={analyticsCategory}
        onNavigate={props.onNavigateToUserProfile}
      />
    </GrantRowFrame>
  );
}

function UserLevel({
  entry,
  user,
  levels,
  entityLabel,
  analyticsCategory,
  update,
  isNarrow,
}: UserGrantRowProps) {
  const confirm = useConfirmGrantChange(entityLabel);
  // An entry without a level counts as "viewer", both in what is shown and as the old level that
  // the confirm hook gets.
  const { permission_level: level = "viewer", mutable } = entry;
  if (!mutable || !update) {
    return mutable && isNarrow ? null : <ReadOnlyPermissionLevel level={level} />;
  }
  // Both menu actions end up here: a picked level as it is, removal as null. The old level goes to
  // the confirm hook with the new one, so it has both ends of the change to judge by.
  const change = async (next: PermissionLevel | null) => {
    if (await confirm(user.id, level, next)) await update(user.id, next);
  };
  return (
    <GranteeLevelMenu
      level={level}
      levels={levels}
      onChange={(next) => void change(next)}
      onRemove={() => void change(null)}
      analyticsId="user"
      analyticsCategory={analyticsCategory}
    />
  );
}

interface ProfileLinkProps {
  readonly user: User;
  readonly name: ReactNode;
  readonly detail: ReactNode;
  readonly isNarrow?: boolean;
  readonly analyticsCategory: string;
  readonly onNavigate?: (() => void) | undefined;
}

/** A person's face and names, which lead to their profile. */
export function ProfileLink({
  user,
  name,
  detail,
  isNarrow = false,
  analyticsCategory,
  onNavigate,
}: ProfileLinkProps) {
  // Worked out again from the user because `name` may carry an addition: a row that reads "Ben
  // Okafor (you)" still gives "Ben Okafor" to the tab title and the avatar.
  const fullName = userDisplayName(user);
  return (
    <div className="flex min-w-0 flex-1">
      <UserHoverCardForUser user={user}>
        <AppLink
          to="/users/$userId"
          params={{ userId: user.id }}
          data-tab-title={fullName}
          unstyled
          analyticsId="view-user-profile"
          analyticsCategory={analyticsCategory}
          onClick={onNavigate}
          className="flex min-w-0 items-center gap-3 rounded-md outline-offset-2"
        >
          <UserAvatar
            size={isNarrow ? "lg" : "xl"}
            src={user.profile_picture_url}
            fullName={fullName}
            alt=""
            fallbackColorKey={user.id}
          />
          <GrantRowText name={name} detail={detail} />
        </AppLink>
      </UserHoverCardForUser>
    </div>
  );
}
