import type { User } from "@/api/types";
import { AvatarGroup } from "@/client/kit/people/avatar-group";
import { avatarGroupUser } from "@/client/kit/people/avatar-group-user";

interface ParticipantAvatarsProps {
  readonly participants: readonly User[];
  /** False where the row gives way to other controls before a pointer gets to the faces. */
  readonly interactive?: boolean;
}

/** The first faces of a meeting and how many there are besides. */
export function ParticipantAvatars({ participants, interactive }: ParticipantAvatarsProps) {
  if (participants.length === 0) return null;
  return <AvatarGroup users={participants.map(avatarGroupUser)} interactive={interactive} />;
}
