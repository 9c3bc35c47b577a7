/*
 * Connects pages to the account logic: handled channels give the asking page an answer, listened
 * ones only take a message in.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import { handleUserLoaded, type UserLoadedOptions } from "./user-loaded";

/** What pages ask and tell about accounts. */
export function registerAccountChannels(bridge: HostBridge, options: UserLoadedOptions): void {
  const { accounts } = options;
  bridge.handle("get-accounts", () => accounts.stored.list());
  // Asking has an effect: it ends the window's time as a leaving one, after which
  // handlePageSignOut heeds its sign-outs again.
  bridge.handle("get-access-token", (_, { window }) => accounts.tokenFor(window));
  bridge.handle("get-code-challenge", () => accounts.currentCodeChallenge());
  bridge.handle("switch-account", ({ userId, route }) => accounts.switchStoredAccount(userId, route));
  bridge.handle("sign-out-current-account", () => accounts.signOutCurrentAccount());
  bridge.listen("begin-add-account", () => {
    accounts.isAddingAccount = true;
  });
  bridge.listen("user-loaded", (user) => handleUserLoaded(user, options));
  bridge.listen("sign-out", (cause, { window }) => accounts.handlePageSignOut(window, cause));
}
