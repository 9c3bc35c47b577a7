import { atom, useAtomValue } from "jotai";
import type { CurrentUser } from "@/api/types";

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

export const sessionAtom = atom<Session>({
  user: null,
  signOut: nothingToDo,
  refetchUser: nothingToDo,
  isLoading: true,
  isSessionUnreachable: false,
  disabledNotice: null,
});

export function useSession(): Session {
  return useAtomValue(sessionAtom);
}

/** People finish onboarding before anything else opens. */
export function shouldRedirectToOnboarding(user: CurrentUser | null, path: string): boolean {
  return user !== null && !user.onboarding_completed_at && !path.startsWith("/onboarding");
}
