import type { ReactNode } from "react";
import { Toaster } from "@/client/kit/feedback/toaster";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { EditorTooltipHost } from "@/client/kit/tooltips/editor-tooltip-host";
import { AccountSwitchOverlay } from "@/client/shell/accounts/account-switch-overlay";
import { AppThemeSync } from "@/client/shell/boot/theme/app-theme-sync";
import { DialogOverlaySync } from "./dialog-overlay-sync";
import { MainWindowWatchdog } from "./main-window-watchdog";

/** What a main window has once, whatever page it shows: its overlays, dialogs and ties to the desktop host. */
export function AppRootHosts({ children }: { readonly children: ReactNode }) {
  return (
    <>
      <AppThemeSync />
      <DialogOverlaySync />
      <AccountSwitchOverlay />
      <Toaster />
      <AlertHost />
      <DialogHost />
      <MainWindowWatchdog />
      <EditorTooltipHost />
      {children}
    </>
  );
}
