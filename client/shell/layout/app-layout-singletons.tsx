import type { ReactNode } from "react";
import { isDesktopApp } from "@/client/core/device/device";
import { FeaturesConfigLoader } from "@/client/core/features/features-config-loader";
import { SessionLoader } from "@/client/core/session/session-loader";
import { ForceUpgradeListener } from "@/client/shell/guards/force-upgrade-listener";
import { CommandPalette } from "@/client/shell/palette/command-palette";
import { KeyboardShortcutsDialog } from "@/client/shell/shortcuts-help/keyboard-shortcuts-dialog";
import { ShortcutsHelpProvider } from "@/client/shell/shortcuts-help/shortcuts-help-provider";
import { LateTabRouteSync } from "@/client/shell/tabs/late-tabs";
import { LateDesktopWindow } from "./late-desktop-window";

/** What the window runs once and for as long as it lives, whatever its frame shows. */
export function AppLayoutSingletons({ children }: { readonly children: ReactNode }) {
  return (
    <>
      <SessionLoader isMainWindow />
      <FeaturesConfigLoader />
      <ForceUpgradeListener />
      <ShortcutsHelpProvider>
        <CommandPalette />
        <KeyboardShortcutsDialog />
        {children}
        {isDesktopApp() && <LateDesktopWindow />}
      </ShortcutsHelpProvider>
      {/* Behind the pages: where "/" leads people home, their tabs lead them back to where they were. */}
      {isDesktopApp() && <LateTabRouteSync />}
    </>
  );
}
