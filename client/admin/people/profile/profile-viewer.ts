import type { CurrentUser, User } from "@/api/types";
import { isOrgAdmin } from "@/client/core/session/org-admin";

/** Whose profile it is, seen from whoever looks at it. */
export interface ProfileViewer {
  readonly isSelf: boolean;
  readonly isAdmin: boolean;
}

export function profileViewer(viewer: CurrentUser | null, { id }: User): ProfileViewer {
  return { isSelf: viewer?.id === id, isAdmin: isOrgAdmin(viewer) };
}

export function profileName({ full_name, email }: User): string {
  return full_name || email || "User";
}
