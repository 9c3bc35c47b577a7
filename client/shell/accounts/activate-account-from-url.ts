import { apiClient } from "@/client/core/api/api-client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import {
  beginAccountSwitch,
  broadcastAccountSwitch,
  markAccountSwitchReloading,
} from "@/client/core/storage/account-switch";
import { clearPersistedStorage } from "@/client/core/storage/clear-persisted-storage";
import { setWordsAside } from "@/client/core/storage/waiting-words";
import { ACCOUNT_PARAMETER } from "@/shared/address/account-parameter";

/**
 * Follows a link that is meant for another account of this browser. Answers whether the page is reloading into it;
 * the desktop host does the same for its windows.
 */
export async function activateAccountFromUrl(): Promise<boolean> {
  if (isDesktopApp()) return false;
  const userId = takeAccountFromAddress();
  if (!userId || !(await activate(userId))) return false;
  const target = { userId };
  beginAccountSwitch(target, { preserveRoute: true });
  markAccountSwitchReloading();
  setWordsAside();
  clearPersistedStorage();
  broadcastAccountSwitch(target);
  window.location.reload();
  return true;
}

function takeAccountFromAddress(): string | null {
  const address = new URL(window.location.href);
  const userId = address.searchParams.get(ACCOUNT_PARAMETER);
  if (userId === null) return null;
  address.searchParams.delete(ACCOUNT_PARAMETER);
  window.history.replaceState(window.history.state, "", address);
  return userId;
}

/** Whether the browser's session changed by it. */
async function activate(userId: string): Promise<boolean> {
  try {
    const { data } = await apiClient.POST("/auth/sessions/activate", { body: { user_id: userId } });
    return data?.data.changed === true;
  } catch (error) {
    appBridge.logger.warn("Could not activate the account named in the URL", { error });
    return false;
  }
}
