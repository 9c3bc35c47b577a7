/*
 * Connects the menu to the running host. Two flags, staff and update check, live in the closure;
 * whoever changes one must call `install` afterwards, which builds the whole menu anew from their
 * current values. The commands find their target window when they run, not when the menu is built.
 */
import type { AppWindows, HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Platform } from "@/host/platform/platform";
import type { CrashReporter } from "@/shared/crash-reports/crash-reporter";
import { env } from "@/shared/env/host-env";
import { applicationMenu, type MenuCommands } from "./application-menu";

const ZOOM_STEP = 0.1;
const MIN_ZOOM = 0.5;
const MAX_ZOOM = 3;

export interface ApplicationMenuOptions
  extends Pick<MenuCommands, "newWindow" | "hideApplication" | "closeApplication" | "confirmQuit"> {
  readonly platform: Platform;
  readonly bridge: HostBridge;
  readonly appWindows: AppWindows;
  readonly crashReports: Pick<CrashReporter, "captureException">;
  /** Shows its own dialogs. */
  userFacingUpdatesCheck(): Promise<void>;
}

export interface ApplicationMenu {
  /** Staff see the way to the developer settings in production builds too. */
  setStaff(isStaff: boolean): void;
}

/** Installs the application's menu, and again whenever something in it changes. */
export function buildApplicationMenu(options: ApplicationMenuOptions): ApplicationMenu {
  const { platform, bridge, appWindows, crashReports } = options;
  let isStaff = false;
  let isCheckingForUpdates = false;

  // Reads `commands`, which is declared further down, so the first call has to come after that
  // declaration.
  function install(): void {
    const state = {
      isMacOS: platform.system.name === "macos",
      isProduction: env.PROD,
      isStaff,
      isCheckingForUpdates,
    };
    platform.menus.setApplicationMenu(applicationMenu(state, commands));
  }

  async function checkForUpdates(): Promise<void> {
    isCheckingForUpdates = true;
    install();
    try {
      await options.userFacingUpdatesCheck();
    } catch (error) {
      // Reported and not thrown on, so the lines below still run and the item becomes available
      // again after a failed check.
      crashReports.captureException(error);
    }
    isCheckingForUpdates = false;
    install();
  }

  const focusedAppWindow = () => appWindows.all().find((window) => window.isFocused());

  // The spread supplies the four commands that the caller implements; those below are added here.
  const commands: MenuCommands = {
    ...options,
    tellPage: (channel) => void bridge.showPrimaryWindowAndSend(channel),
    checkForUpdates: () => void checkForUpdates(),
    newTab() {
      // With no app window focused, the tab goes to the primary window, which is shown first.
      const window = focusedAppWindow();
      if (window) bridge.sendToWindow(window, "new-tab");
      else void bridge.showPrimaryWindowAndSend("new-tab");
    },
    closeWindow: () => focusedAppWindow()?.close(),
    zoom(steps) {
      const page = platform.windows.focused()?.page;
      if (!page) return;
      // Rounding to hundredths keeps floating-point remainders from piling up over many steps: 1
      // plus one step gives exactly 1.1.
      const factor = Math.round((page.zoomFactor() + steps * ZOOM_STEP) * 100) / 100;
      // Another step out at 0.5 gives 0.4, which is raised to 0.5 again.
      page.setZoomFactor(Math.min(MAX_ZOOM, Math.max(MIN_ZOOM, factor)));
    },
    openProductSite: () => void platform.openOutside(env.KORVEL_MARKETING_BASE_URL),
  };

  install();
  return {
    setStaff(next) {
      isStaff = next;
      install();
    },
  };
}
