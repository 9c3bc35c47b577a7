import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportUncaughtErrors } from "@/client/core/crash-reports/crash-reports";
import { isDesktopApp } from "@/client/core/device/device";
import { bootAuth } from "@/client/core/session/boot-auth";
import { listenForAccountSwitch } from "@/client/core/storage/account-switch";
import { initTheme } from "@/client/core/theme/theme";
import { leaveKeysToInputMethod } from "@/client/core/ui/leave-keys-to-input-method";
import { activateAccountFromUrl } from "@/client/shell/accounts/activate-account-from-url";
import { firstSidebars } from "@/client/shell/layout/shell-sidebars";
import { AppRoot } from "./app-root";
import { followPageLinks } from "./hosts/follow-page-links";
import { leaveOldVersion } from "./leave-old-version";
import { mainRouter } from "./main-router";
import { renderErrorHandlers } from "./render-errors";
import { windowTabs } from "./window-tabs";

/** After that the frame is drawn without its sidebar: nobody should look at an empty window for long. */
const LONGEST_WAIT_MS = 150;

/** Starts the page of the main window and of every popout tab window. */
export async function bootMainWindow(container: HTMLElement): Promise<void> {
  appBridge.logger.info("Mounting main window");
  reportUncaughtErrors();
  initTheme();
  leaveKeysToInputMethod();
  const root = createRoot(container, renderErrorHandlers);
  listenForAccountSwitch();
  leaveOldVersion();

  // Nothing is drawn, and no route loads, before it is known how requests sign in.
  const [isReloading] = await Promise.all([readySignIn(), loadTabs()]);
  if (isReloading) return;
  if (!isDesktopApp()) followPageLinks((path) => mainRouter.history.push(path));
  // The page loads while the frame is drawn.
  mainRouter.load().catch((error) => appBridge.logger.error("Failed to open the first page", { error }));
  // Whoever goes back meanwhile is followed, too. The view subscribes the same function, which is called once then.
  mainRouter.history.subscribe(mainRouter.load);
  // Drawing the frame once, with its sidebar, is quicker than adding that to it.
  await Promise.race([firstSidebars, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
  root.render(
    <StrictMode>
      <AppRoot />
    </StrictMode>,
  );
}

/** The window opens where its tabs stand, not at home first. */
async function loadTabs(): Promise<void> {
  // Without them it opens all the same, and tries again.
  if (isDesktopApp()) await windowTabs.load().catch(() => {});
}

/** Answers whether the page is reloading into another account instead. */
async function readySignIn(): Promise<boolean> {
  try {
    await bootAuth({ initCodeChallenge: true });
    return await activateAccountFromUrl();
  } catch (error) {
    appBridge.logger.warn("Boot-time auth setup failed", { error });
    return false;
  }
}
