/*
 * Connects page messages to the host's services: the log, environment overrides, the application's
 * settings and the coding assistant's configuration file. Features and notifications are set up
 * first, because the check that guards the developer channels reads the features; both are
 * returned with that check for the rest of the host. Run it once for each bridge, since the bridge
 * throws when a channel gets a second handler. Listeners give pages no reply, while handlers
 * answer with their return value.
 */
import { join } from "node:path";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import { clearEnvOverrides, env, isEnvKeyOverridable, setEnvOverride } from "@/shared/env/host-env";
import type { EnvKey } from "@/shared/env/record";
import { CodingAssistantConfig } from "./coding-assistant";
import { type DesktopNotification, DesktopNotifications } from "./desktop-notifications";
import { FeaturesRelay } from "./features-relay";
import type { HostBridge, Sender } from "./host-bridge";

/** What other rooms of the host use of these channels. */
export interface BridgeChannels {
  readonly features: FeaturesRelay;
  readonly notifications: DesktopNotifications;
  /**
   * Developer channels can point the client, and with it the access token, at another service. In a production
   * build only staff may use them.
   */
  isDeveloper(sender: Sender): boolean;
}

export interface ChannelsOptions {
  readonly bridge: HostBridge;
  readonly platform: Platform;
  readonly log: Log;
  /**
   * Only reported to pages in the debug data; nothing here writes to it.
   */
  readonly logFolder: string;
  readonly presentNotification: (notification: DesktopNotification) => void;
}

/** Registers the channels that belong to no room of their own. */
export function registerChannels({
  bridge,
  platform,
  log,
  logFolder,
  presentNotification,
}: ChannelsOptions): BridgeChannels {
  const features = new FeaturesRelay(bridge, platform.windows);
  const channels: BridgeChannels = {
    features,
    notifications: new DesktopNotifications(bridge, () => platform.windows.focused(), presentNotification),
    // Worked out anew for each message, so a staff switch that loads after registration counts at
    // once. A popout passes in development, needs the staff switch in production, and a secondary
    // window fails in both.
    isDeveloper: (sender) => sender.kind !== "secondary" && (!env.PROD || features.isOn("staff")),
  };
  registerPageLog(bridge, log);
  registerEnvironment(bridge, log, channels.isDeveloper);
  registerApplication(bridge, platform, logFolder);
  registerCodingAssistant(
    bridge,
    new CodingAssistantConfig(join(platform.application.folders.home, ".claude.json")),
  );
  return channels;
}

function registerPageLog(bridge: HostBridge, log: Log): void {
  // The page's level picks the log method of the same name.
  bridge.listen("log", ({ level, message, metadata }) => log[level](message, metadata));
}

function registerEnvironment(bridge: HostBridge, log: Log, mayChange: (sender: Sender) => boolean): void {
  // Logs the channel alone, so a refused key or value doesn't end up in the log.
  const reject = (channel: string) => log.warn("Rejected a developer message", { channel });
  bridge.listen("dev:override-env", ({ key, value }, sender) => {
    // The own-property test keeps out inherited names such as "toString". It also justifies the
    // cast to EnvKey below, as the key arrives from a page as plain text.
    const isKnown = Object.hasOwn(env, key) && isEnvKeyOverridable(key);
    if (!isKnown || !mayChange(sender)) return reject("dev:override-env");
    setEnvOverride(key as EnvKey, value);
  });
  bridge.listen("dev:reset-env-overrides", (_payload, sender) => {
    // Going back to the defaults changes the service in use as well, so it needs the same
    // permission as an override.
    if (!mayChange(sender)) return reject("dev:reset-env-overrides");
    clearEnvOverrides();
  });
}

function registerApplication(bridge: HostBridge, { application }: Platform, logFolder: string): void {
  const { folders, loginItem } = application;
  bridge.listen("desktop-notification:set-badge-count", ({ count }) => application.setBadgeCount(count));
  bridge.handle("get-open-at-login", () => loginItem.isEnabled());
  bridge.listen("set-open-at-login", ({ openAtLogin }) => loginItem.setEnabled(openAtLogin));
  bridge.handle("get-was-opened-at-login", () => loginItem.wasOpenedAtLogin());
  // Collects the paths on each request; the page gets locations, not the contents of the folders.
  bridge.handle("get-debug-data", () => ({
    appData: {
      appPath: folders.application,
      appDataPath: folders.applicationData,
      userDataPath: folders.userData,
      logsDir: logFolder,
    },
  }));
}

function registerCodingAssistant(bridge: HostBridge, config: CodingAssistantConfig): void {
  // Turns an exception into an ordinary answer with its message, so the page can show why a change
  // failed. Without it the bridge would send a "failure" instead, as it does when reading the
  // configuration throws.
  const outcome = (change: () => void) => {
    try {
      change();
      return { success: true };
    } catch (error) {
      return { success: false, error: error instanceof Error ? error.message : String(error) };
    }
  };
  bridge.handle("read-claude-config", () => config.servers());
  bridge.handle("install-claude-mcp", ({ mcpName, mcpUrl }) =>
    outcome(() => config.install(mcpName, mcpUrl)),
  );
  bridge.handle("uninstall-claude-mcp", ({ mcpName }) => outcome(() => config.uninstall(mcpName)));
}
