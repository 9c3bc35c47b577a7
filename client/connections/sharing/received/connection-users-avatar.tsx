/*
 * Shows the users of a connection as a small group of avatars, three at most by default, with the
 * rest in a popover.
 */
import type { User } from "@/api/types";
import { UserIdsGroupAvatar } from "@/client/kit/people/user-ids-group-avatar";

interface ConnectionUsersAvatarProps {
  readonly userIds: readonly string[];
  readonly usersById: ReadonlyMap<string, User>;
  readonly maxDisplayed?: number;
  readonly interactive?: boolean;
  readonly className?: string;
}

/** Who uses a connection. Nothing for nobody. */
export function ConnectionUsersAvatar({ maxDisplayed = 3, ...props }: ConnectionUsersAvatarProps) {
  // Size and overflow follow the spread, so passed props can't replace them.
  return <UserIdsGroupAvatar {...props} size="sm" maxDisplayed={maxDisplayed} overflowType="popover" />;
}
