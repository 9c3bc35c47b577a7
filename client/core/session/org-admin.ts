import type { CurrentUser } from "@/api/types";
import { useSession } from "./session";

/** Whether somebody looks after the organisation: sees the pages for that, and may change what they set. */
export function isOrgAdmin(user: Pick<CurrentUser, "role"> | null | undefined): boolean {
  return user?.role === "admin";
}

export function useIsOrgAdmin(): boolean {
  return isOrgAdmin(useSession().user);
}
