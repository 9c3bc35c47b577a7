import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";
import { checkAddress } from "@/shared/address/check-address";
import { redactAddress } from "@/shared/address/redact-address";
import { isSystemSettingsAddress } from "@/shared/address/system-settings";

/** Keeps a window on the client's own pages. Links to elsewhere open outside. */
export function installNavigationGuard(
  { page }: NativeWindow,
  platform: Pick<Platform, "windows" | "openOutside">,
  log: Log,
): void {
  page.on("will-navigate", (event) => {
    if (!event.isMainFrame || isOwnPage(event.address, platform)) return;
    event.cancel();
    openElsewhere(event.address, platform, log);
  });
}

/** An app window has one page only: what would open a new window shows in it, or outside. */
export function installNewWindowGuard(
  window: NativeWindow,
  platform: Pick<Platform, "windows" | "openOutside">,
  bridge: HostBridge,
  log: Log,
): void {
  window.page.on("open-window", ({ address }) => {
    if (!isOwnPage(address, platform)) openElsewhere(address, platform, log);
    else bridge.sendToWindow(window, "app-deeplink", { route: new URL(address).hash.slice(1) || "/" });
  });
}

export function isOwnPage(address: string, { windows }: Pick<Platform, "windows">): boolean {
  return URL.canParse(address) && new URL(address).origin === windows.pageOrigin;
}

/** Outside the client, where the address may be opened at all. */
export function openElsewhere(address: string, platform: Pick<Platform, "openOutside">, log: Log): void {
  const url = redactAddress(address);
  const checked = checkAddress(address);
  const href = isSystemSettingsAddress(address) ? address : checked?.href;
  if (!href || checked?.kind === "path") {
    log.warn("Blocked navigation away from the app", { url });
    return;
  }
  log.debug(`Opening navigation in the browser: ${url}`);
  platform.openOutside(href).catch((error) => {
    log.warn("Failed to open navigation in the browser", { url, error });
  });
}
