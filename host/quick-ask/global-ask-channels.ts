/*
 * Connects the bridge channels of the quick-ask page to its window and shortcut. The two shortcut
 * handlers return a status to the bridge; the others act on the window, and those that open
 * something write to the log first.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import { redactAddress } from "@/shared/address/redact-address";
import type { GlobalAskWindow } from "./global-ask-window";

/** What the quick-ask page asks for, and the settings of its shortcut. */
export function registerGlobalAskChannels(bridge: HostBridge, window: GlobalAskWindow, log: Log): void {
  const { shortcut } = window;
  bridge.handle("get-global-ask-shortcut-status", () => shortcut.getShortcutStatus());
  // A field left undefined keeps its stored setting, but the keys are registered anew in any case.
  bridge.handle("set-global-ask-shortcut-settings", ({ enabled, accelerator }) => {
    log.info("Updating Global Ask Korvel shortcut settings", { enabled, accelerator });
    return shortcut.updateShortcutSettings({ enabled, accelerator });
  });
  bridge.listen("global-ask-window:hide", () => window.hide());
  bridge.listen("global-ask-window:set-interaction-active", ({ isActive }) =>
    window.setInteractionActive(isActive),
  );
  bridge.listen("global-ask-window:open-main-app", () => {
    log.info("Opening main app from Global Ask Korvel window");
    // This is the one opening handler here that hides the window itself.
    window.hide();
    return window.openMainApp();
  });
  bridge.listen("global-ask-window:open-canvas", ({ canvasId, chatId }) => {
    log.info("Opening canvas from Global Ask Korvel window", { canvasId, chatId });
    return window.openCanvas({ canvasId, chatId });
  });
  bridge.listen("global-ask-window:navigate", ({ href }) => {
    // The log gets the redacted address, while openRoute gets the whole one.
    log.info(`Navigation from Global Ask Korvel window: ${redactAddress(href)}`);
    return window.openRoute(href);
  });
}
