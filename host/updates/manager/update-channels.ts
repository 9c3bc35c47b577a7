/*
 * Connects what pages ask about updates and the release channel to the update manager. Version
 * queries, checks and installs pass straight through, while the two opt-in messages are first
 * tested against the sending window and the active account. An accepted request is merely
 * forwarded to the primary window; an accepted selection is kept in memory, applied to the manager
 * and broadcast to the app windows.
 */
import type { Accounts } from "@/host/accounts/accounts";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { RcChannelSelection } from "@/shared/bridge/payloads/updates";
import type { UpdateManager } from "./update-manager";

interface UpdateChannelsOptions {
  readonly bridge: HostBridge;
  readonly updateManager: UpdateManager;
  readonly log: Log;
  readonly accounts: Pick<Accounts, "onActiveAccountChange" | "stored">;
  readonly hasPrimaryWindow: () => boolean;
}

/** What pages ask of updates. The primary window's page decides on the release channel; others ask it to. */
export function registerUpdateChannels(options: UpdateChannelsOptions): void {
  const { bridge, updateManager, log, accounts, hasPrimaryWindow } = options;
  const activeAccountId = () => accounts.stored.activeId();
  bridge.handle("get-current-version-info", () => updateManager.getCurrentVersionInfo());
  bridge.handle("get-update-download-state", () => updateManager.getUpdateDownloadState());
  bridge.listen("check-for-updates", () => updateManager.userFacingUpdatesCheck());
  bridge.listen("install-update", () => updateManager.installDownloadedUpdate());
  bridge.listen("force-install-update", () => updateManager.forceUpgrade());

  // Null until a primary page has sent a selection, and again after the active account is gone.
  let selection: RcChannelSelection | null = null;
  bridge.handle("get-rc-channel-selection", () => selection);
  accounts.onActiveAccountChange(() => {
    // The next one's page tells by itself. A sign-in page has nobody to tell of.
    if (activeAccountId() !== undefined) return;
    selection = null;
    updateManager.setRcChannelEnabled(false);
  });

  bridge.listen("request-rc-channel-opt-in-change", ({ userId, optedIn }, { kind }) => {
    // Turns away secondary windows alone, whereas a selection below is taken from the primary one
    // alone.
    if (kind === "secondary") return log.warn("Rejected RC opt-in request from an untrusted renderer");
    if (userId !== activeAccountId()) {
      return log.info("Ignoring RC opt-in request for a non-active account", {
        payloadUserId: userId,
        activeAccountId: activeAccountId(),
      });
    }
    if (!hasPrimaryWindow()) return log.warn("Ignoring RC opt-in request without a primary renderer");
    bridge.sendToPrimaryWindow("rc-channel-opt-in-change-requested", { userId, optedIn });
  });

  bridge.listen("set-rc-channel-opt-in", ({ userId, eligible, optedIn }, { kind }) => {
    if (kind !== "primary") return log.warn("Rejected RC selection from a non-owner renderer");
    if (userId === null || userId !== activeAccountId()) {
      return log.info("Ignoring RC channel opt-in for a non-active account", {
        payloadUserId: userId,
        activeAccountId: activeAccountId(),
      });
    }
    // Stored before the broadcast, so a page that asks on hearing it gets the same value.
    selection = { userId, eligible, optedIn };
    // Both flags must hold: optedIn without eligible is still stored and broadcast, but leaves the
    // manager on the stable channel.
    updateManager.setRcChannelEnabled(eligible && optedIn);
    bridge.sendToAllAppWindows("rc-channel-selection-updated", selection);
  });
}
