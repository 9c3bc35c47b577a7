import type { ChatMessagePreflight, Group, User } from "@/api/types";
import type { SkillAction } from "@/client/chat/composer/field/composer-action";
import type { SentContent } from "./chat-draft";

interface HeldMessage {
  readonly text: string;
  readonly selectedActions: readonly SkillAction[];
  readonly steer: boolean;
  /** The message's attachments when it was held back. An earlier message may stand in the composer by now. */
  readonly content?: Omit<SentContent, "text">;
}

/** A message mentions somebody who can't see the canvas: its writer decides what becomes of it. */
export type MentionSharePrompt = HeldMessage & {
  /** Whether the writer may share the canvas. */
  readonly canShare: boolean;
} & (
    | { readonly kind: "organization" }
    | {
        readonly kind: "groups";
        readonly groupsWithoutAccess: readonly Group[];
        readonly usersWithoutAccess: readonly User[];
      }
    | {
        readonly kind: "users";
        readonly usersWithoutAccess: readonly User[];
        readonly chatIsShared: boolean;
      }
  );

/** What the writer must be asked before the message goes out; nothing when all mentioned can read it. */
export function toSharePrompt(
  preflight: ChatMessagePreflight,
  message: HeldMessage,
  chatIsShared: boolean,
): MentionSharePrompt | null {
  const {
    can_share: canShare,
    groups_without_access: groupsWithoutAccess = [],
    users_without_access: usersWithoutAccess = [],
  } = preflight;
  if (preflight.requires_organization_share) return { ...message, kind: "organization", canShare };
  if (groupsWithoutAccess.length > 0) {
    return { ...message, kind: "groups", canShare, groupsWithoutAccess, usersWithoutAccess };
  }
  if (usersWithoutAccess.length > 0) {
    return { ...message, kind: "users", canShare, usersWithoutAccess, chatIsShared };
  }
  return null;
}
