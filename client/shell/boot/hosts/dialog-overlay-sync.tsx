/*
 * Turns the count of open overlays, which arrives as a window event, into an active flag for the
 * desktop host, and draws nothing itself.
 */
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { type DialogOverlayCount, dialogOverlayCountEvent } from "@/client/kit/overlays/overlay-count";

/** Lets the desktop host dim the window's title bar together with its page. */
export function DialogOverlaySync() {
  useEffect(() => {
    const report = (isActive: boolean) => appBridge.send("set-dialog-overlay-active", { isActive });
    const onCountChange = (event: Event) =>
      report((event as CustomEvent<DialogOverlayCount>).detail.count > 0);
    window.addEventListener(dialogOverlayCountEvent, onCountChange);
    return () => {
      window.removeEventListener(dialogOverlayCountEvent, onCountChange);
      // If this goes away while a dialog is open, no later event would tell the host to stop
      // dimming.
      report(false);
    };
  }, []);
  return null;
}
