import type { DesktopNotifications } from "@/host/bridge-channels/desktop-notifications";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { BridgeChannels } from "@/host/bridge-channels/register-channels";
import { DeepLinks, type DeepLinksOptions } from "@/host/deep-links/deep-links";
import { applyFeaturesConfig, type FeatureTargets } from "@/host/features/apply-features";
import type { ProcessLogger } from "@/host/logging/process-logger";
import type { Platform } from "@/host/platform/platform";
import { createMainApiClient, type MainApiClient } from "@/host/service-client/main-api-client";
import type { SettingsStore } from "@/host/settings/settings-store";
import { handleUserEvent, type UserEventTargets } from "@/host/user-events/handle-user-event";
import { InboxAnnouncer } from "@/host/user-events/inbox-announcer";
import { UserEventStream } from "@/host/user-events/user-event-stream";
import { registerAccountChannels } from "./account-channels";
import { Accounts, type AccountsOptions } from "./accounts";
import type { UserLoadedOptions } from "./user-loaded";

/** The host's client of the service, and the accounts that it works as. Neither asks the service for anything yet. */
export function createAccounts(
  options: Omit<AccountsOptions, "client"> & { readonly platform: Pick<Platform, "system"> },
): SignedInServices {
  const { platform, settings, log, bridge } = options;
  const mainApiClient = createMainApiClient({
    system: platform.system,
    settings,
    log,
    onRefusedToken: (token) => accounts.handleRefusedToken(token),
    onForceUpgrade: () => bridge.sendToAllAppWindows("force-upgrade"),
  });
  const accounts = new Accounts({ ...options, client: mainApiClient });
  return { mainApiClient, accounts };
}

interface SignedInServices {
  readonly mainApiClient: MainApiClient;
  readonly accounts: Accounts;
}

export interface UserServicesOptions
  extends SignedInServices,
    Pick<UserLoadedOptions, "restoreTabWorkspace">,
    Pick<DeepLinksOptions, "showActiveAppWindow">,
    Pick<UserEventTargets, "computerUseService"> {
  readonly platform: Platform;
  readonly logger: Pick<ProcessLogger, "log" | "setUser">;
  readonly settings: SettingsStore;
  readonly bridge: HostBridge;
  readonly channels: Pick<BridgeChannels, "isDeveloper"> & {
    readonly notifications: Pick<DesktopNotifications, "show">;
  };
  readonly featureTargets: Omit<FeatureTargets, "userEventStream">;
}

/** Everything in the host that knows who is signed in. Links are followed once `deepLinks` is set up. */
export function createUserServices(options: UserServicesOptions) {
  const { platform, logger, bridge, channels, featureTargets, mainApiClient, accounts } = options;
  const { log } = logger;
  registerAccountChannels(bridge, options);

  const inbox = new InboxAnnouncer({
    client: mainApiClient,
    notifications: channels.notifications,
    now: () => platform.clock.now(),
    log,
  });
  const userEventStream = new UserEventStream({
    client: mainApiClient,
    log,
    clock: platform.clock,
    // Something may have happened while nobody listened.
    onOpen: () => bridge.sendToAllAppWindows("user-events:inbox-changed"),
    onEvent: (event) => {
      handleUserEvent(event, { ...options, log });
      if (event.event === "inbox_changed") void inbox.announce();
    },
  });
  platform.power.on("suspend", () => userEventStream.suspend());
  platform.power.on("resume", () => userEventStream.resume());
  accounts.onActiveAccountChange(() => {
    // The stream belongs to one person; the next one's features switch it on again.
    userEventStream.setEnabled(false);
    inbox.beginAnew();
  });

  bridge.listen("features-config-loaded", ({ userId, featuresConfig }, { kind }) => {
    if (kind !== "primary" || userId !== (accounts.stored.activeId() ?? null)) return;
    applyFeaturesConfig(featuresConfig, { ...featureTargets, userEventStream }, log);
  });

  const { isDeveloper } = channels;
  const deepLinks = new DeepLinks({ ...options, log, isDeveloper });
  return { userEventStream, deepLinks };
}
