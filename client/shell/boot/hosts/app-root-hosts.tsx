import type { ReactNode } from "react";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { AccountSwitchOverlay } from "@/client/shell/accounts/account-switch-overlay";
import { TabLinkInterceptor } from "@/client/shell/boot/commands/tab-link-interceptor";
import { AppThemeSync } from "@/client/shell/boot/theme/app-theme-sync";
import { UpdateResultToasts } from "@/client/shell/updates/update-result-toasts";
import { DialogOverlaySync } from "./dialog-overlay-sync";
import { MainWindowWatchdog } from "./main-window-watchdog";

const overlays = lateModule(() => import("./window-overlays"));

/** What a main window has once, whatever page it shows: its overlays, dialogs and ties to the desktop host. */
export function AppRootHosts({ children }: { readonly children: ReactNode }) {
  // The page is drawn first.
  const late = useLateModule(overlays);
  return (
    <>
      <AppThemeSync />
      <DialogOverlaySync />
      <AccountSwitchOverlay />
      <UpdateResultToasts />
      {late && <late.WindowOverlays />}
      <MainWindowWatchdog />
      <TabLinkInterceptor>{children}</TabLinkInterceptor>
    </>
  );
}
