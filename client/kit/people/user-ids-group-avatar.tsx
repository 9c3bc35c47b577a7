import type { User } from "@/api/types";
import { AvatarGroup, type AvatarGroupProps } from "./avatar-group";
import { avatarGroupUser } from "./avatar-group-user";

interface UserIdsGroupAvatarProps extends Omit<AvatarGroupProps, "users" | "onOverflowClick"> {
  userIds: readonly string[];
  usersById: ReadonlyMap<string, User>;
}

/** The people behind the ids as an `AvatarGroup`, as far as they are loaded. Draws nothing for nobody. */
export function UserIdsGroupAvatar({ userIds, usersById, totalCount, ...props }: UserIdsGroupAvatarProps) {
  const users = userIds.map((id) => usersById.get(id)).filter((user) => user !== undefined);
  if ((totalCount ?? users.length) <= 0) return null;
  return <AvatarGroup {...props} users={users.map(avatarGroupUser)} totalCount={totalCount} />;
}
