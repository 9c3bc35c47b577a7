import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, WindowOptions } from "@/host/platform/window";
import { checkAddress } from "@/shared/address/check-address";
import type { WindowType } from "@/shared/bridge/bridge";
import { windowArguments } from "@/shared/bridge/window-arguments";
import { env } from "@/shared/env/host-env";
import { installCrashRecovery } from "./guards/crash-recovery";
import { installLoadRecovery } from "./guards/load-recovery";
import { installNavigationGuard, isOwnPage, openElsewhere } from "./guards/navigation-guard";

/** How every small window looks and works that stands above all others. */
export function panelWindowOptions(
  windowType: WindowType,
  { look, ...own }: Partial<WindowOptions> & Pick<WindowOptions, "bounds">,
): WindowOptions {
  return {
    pageArguments: windowArguments({
      windowType,
      serviceUrl: env.KORVEL_SERVER_BASE_URL,
      clientVersion: env.VERSION,
    }),
    kind: "panel",
    frame: "none",
    transparent: true,
    shadow: false,
    resizable: false,
    fullScreenable: false,
    keepsWorkingHidden: true,
    look: { level: "above-everything", onEveryWorkspace: true, hiddenInMissionControl: true, ...look },
    ...own,
  };
}

interface PanelPage {
  /** Its file. */
  readonly page: string;
  readonly platform: Platform;
  readonly log: Log;
  /** Is given the links to the client's own pages: a panel shows none of them. */
  readonly openRoute: (href: string) => Promise<void>;
}

/** Loads a panel's page, and again if that fails or breaks down. */
export function loadPanelPage(window: NativeWindow, { page, platform, log, openRoute }: PanelPage): void {
  window.page.on("open-window", ({ address }) => {
    if (isOwnPage(address, platform)) void openRoute(new URL(address).hash.slice(1));
    else openElsewhere(address, platform, log);
  });
  installNavigationGuard(window, platform, log);
  installCrashRecovery(window, platform.clock, log);
  installLoadRecovery(window, platform.clock, log);
  window.page.load(platform.windows.pageAddress(page));
}

/** Shows a page in the main window. An address that is none of the client's own leads home. */
export function showInMainWindow(bridge: HostBridge, href: string): Promise<void> {
  const route = checkAddress(href)?.kind === "path" ? href : "/";
  return bridge.showPrimaryWindowAndSend("app-deeplink", { route });
}
