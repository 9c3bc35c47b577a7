import { apiClient } from "@/client/core/api/api-client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { isDesktopApp } from "@/client/core/device/device";
import { clearUser } from "./user-identity";

interface SignOut {
  /** Whether somebody is signed in at this window. */
  readonly hasUser: boolean;
  readonly notifyMain: boolean;
  /** Takes the window to a place that needs no user. */
  readonly leave: () => void;
}

let running: Promise<void> | undefined;

/**
 * Signs the window out, once at a time: the service refuses the request that ends an expired session, and each refusal
 * asks for a sign-out again.
 */
export function signOutOnce(options: SignOut): Promise<void> {
  running ??= signOut(options).finally(() => {
    running = undefined;
  });
  return running;
}

async function signOut({ hasUser, notifyMain, leave }: SignOut): Promise<void> {
  if (notifyMain) appBridge.send("sign-out");
  if (!hasUser) return;
  if (!isDesktopApp()) await endServiceSession();
  void clearUser();
  // Views see that the user is gone before they are asked to go.
  await new Promise((resolve) => setTimeout(resolve, 1));
  leave();
}

/** The window forgets the person even when the service can't: it may be away, or have ended the session itself. */
async function endServiceSession(): Promise<void> {
  await apiClient.POST("/auth/logout").catch((error) => reportException(error));
}
