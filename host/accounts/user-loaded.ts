import type { CurrentUser } from "@/api/types";
import type { ProcessLogger } from "@/host/logging/process-logger";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { Accounts } from "./accounts";

export interface UserLoadedOptions {
  readonly logger: Pick<ProcessLogger, "log" | "setUser">;
  readonly settings: SettingsStore;
  readonly accounts: Accounts;
  /** Brings back the tabs with which this user left. */
  readonly restoreTabWorkspace?: () => void;
}

/** A main window has loaded its user, or found that there is none. */
export function handleUserLoaded(
  user: CurrentUser | null,
  { logger, settings, accounts, restoreTabWorkspace }: UserLoadedOptions,
): void {
  logger.log.info("IPC: User loaded", {
    userId: user?.id,
    organizationId: user?.organization_id,
    hasEmail: Boolean(user?.email),
  });
  if (!user) {
    logger.setUser(null);
    // On its way into another account a page knows nobody, yet the windows are still those of the account before.
    if (accounts.stored.activeToken() === null) settings.deleteSetting("lastUser");
    return;
  }
  const { id, email, organization_id } = user;
  logger.setUser({ id, email, organization: { id: organization_id } });
  const lastUser = settings.getSetting("lastUser");
  if (lastUser && lastUser.id !== id) {
    logger.log.info("Different user signed in, restoring its tab workspace");
    restoreTabWorkspace?.();
  }
  settings.setSetting("lastUser", { email, id, organization_id });
  accounts.stored.upsertStoredAccount(user);
}
