import type { CurrentUser } from "@/api/types";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { clearPersistedStorage } from "@/client/core/storage/clear-persisted-storage";
import { setWordsAside } from "@/client/core/storage/waiting-words";
import { announceSessionChange, runSignOutCleanup } from "./session-change";

export const currentUserQuery = apiQueryOptions("get", "/users/me");

/** Whose window this is, for crash reports and for what the page keeps. */
export function useUserIdentity() {
  return { identifyUser, clearUser, clearPersistedUser };
}

export function identifyUser({ id, email, organization_id }: CurrentUser): void {
  crashReporter.setUser({ id, email, organization: { id: organization_id } });
}

interface Leaving {
  /** The person stays signed in here, or never meant to leave: what they were writing waits for them. */
  readonly isComingBack?: boolean;
}

/** Forgets what the page stored for the person, but not yet what it shows. */
export function clearPersistedUser({ isComingBack = false }: Leaving = {}): void {
  announceSessionChange();
  if (isComingBack) setWordsAside();
  clearPersistedStorage();
  runSignOutCleanup();
  crashReporter.setUser(null);
}

/** Signs the person out of this page. */
export async function clearUser(leaving?: Leaving): Promise<void> {
  clearPersistedUser(leaving);
  // Views hear of an answer without a user at once; emptying the cache alone tells them nothing.
  appQueryClient.setQueryData<unknown>(currentUserQuery.queryKey, { data: null });
  appQueryClient.clear();
}
