import type { ApiError } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { isDesktopApp } from "@/client/core/device/device";
import { broadcastSignOut } from "@/client/core/storage/account-switch";
import { forgetWaitingWords } from "@/client/core/storage/waiting-words";
import { clearUser } from "./user-identity";

interface SignOut {
  /** Whether somebody is signed in at this window. */
  readonly hasUser: boolean;
  readonly notifyMain: boolean;
  /** The service has ended the session itself. Asked to end it again, it might end one that has begun since. */
  readonly isSessionOver: boolean;
  /** Why the service ended it, for the client's other windows. */
  readonly cause: ApiError | undefined;
  /** Takes the window to a place that needs no user. */
  readonly leave: () => void;
}

let running: Promise<void> | undefined;

/** Signs the window out, once at a time: several things may ask for it at once. */
export function signOutOnce(options: SignOut): Promise<void> {
  running ??= signOut(options).finally(() => {
    running = undefined;
  });
  return running;
}

async function signOut({ hasUser, notifyMain, isSessionOver, cause, leave }: SignOut): Promise<void> {
  if (notifyMain) appBridge.send("sign-out", cause);
  if (!hasUser) return;
  if (!isDesktopApp() && !isSessionOver) await endServiceSession();
  broadcastSignOut();
  // Who is signed out in the middle of a sentence finds it again. Whoever signs out leaves nothing behind.
  const isComingBack = isSessionOver || cause !== undefined;
  if (!isComingBack) forgetWaitingWords();
  void clearUser({ isComingBack });
  // Views see that the user is gone before they are asked to go.
  await new Promise((resolve) => setTimeout(resolve, 1));
  leave();
}

/** The window forgets the person even when the service can't: it may be away, or have ended the session itself. */
async function endServiceSession(): Promise<void> {
  await apiClient.POST("/auth/logout").catch((error) => reportException(error));
}
