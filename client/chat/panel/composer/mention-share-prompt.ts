import type { Group, User } from "@/api/types";
import type { SkillAction } from "@/client/chat/composer/composer-action";

interface HeldMessage {
  readonly text: string;
  readonly selectedActions: readonly SkillAction[];
  /** Whether the writer may share the canvas. */
  readonly canShare: boolean;
}

/** A message mentions somebody who can't see the canvas: its writer decides what becomes of it. */
export type MentionSharePrompt =
  | (HeldMessage & { readonly kind: "organization" })
  | (HeldMessage & {
      readonly kind: "groups";
      readonly groupsWithoutAccess: readonly Group[];
      readonly usersWithoutAccess: readonly User[];
    })
  | (HeldMessage & {
      readonly kind: "users";
      readonly usersWithoutAccess: readonly User[];
      readonly chatIsShared: boolean;
    });
