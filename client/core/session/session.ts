import { useAtomValue } from "jotai";
import { atomWithLazy } from "jotai/utils";
import type { CurrentUser } from "@/api/types";
import { USER_KEY } from "@/client/core/storage/keys";
import { getStorageItem } from "@/client/core/storage/page-storage";
import { filledText, isRecord } from "@/shared/plain-values";

/** Who is signed in at this window. Only the session loader writes it. */
export interface Session {
  readonly user: CurrentUser | null;
  /** Signs the window out and, unless told otherwise, the host with it. */
  readonly signOut: (options?: { readonly notifyMain?: boolean }) => Promise<void>;
  readonly refetchUser: () => Promise<void>;
  readonly isLoading: boolean;
  /** Nobody is known to be signed in, because the service can't be reached. */
  readonly isSessionUnreachable: boolean;
  /** What a person is told whose account was disabled, perhaps while they worked. */
  readonly disabledNotice: string | null;
}

const nothingToDo = async () => {};

export const sessionAtom = atomWithLazy<Session>(() => {
  const user = storedUser();
  return {
    user,
    signOut: nothingToDo,
    refetchUser: nothingToDo,
    isLoading: user === null,
    isSessionUnreachable: false,
    disabledNotice: null,
  };
});

/** The user as last loaded, so that a window shows a signed-in interface before any request. */
export function storedUser(): CurrentUser | null {
  const stored = getStorageItem<CurrentUser>({ key: USER_KEY });
  // Anything else would lead somebody who is signed in to onboarding.
  return isRecord(stored) && filledText(stored.id) ? stored : null;
}

export function useSession(): Session {
  return useAtomValue(sessionAtom);
}

/** People finish onboarding before anything else opens. */
export function shouldRedirectToOnboarding(user: CurrentUser | null, path: string): boolean {
  return user !== null && !user.onboarding_completed_at && !path.startsWith("/onboarding");
}
