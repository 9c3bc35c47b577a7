import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { HostParts } from "./host-parts";

/** The system activates a client that an update has just restarted, although nobody asked for it. */
const SUPPRESSION_MS = 2000;

interface ActivationOptions {
  readonly platform: Platform;
  readonly log: Log;
  readonly appWindows: AppWindowRegistry;
  readonly parts: Pick<HostParts, "notificationWindow" | "transcriptionWindow">;
}

/** Shows the client when the user turns to it. */
export class Activation {
  readonly #options: ActivationOptions;
  #isSuppressed = false;

  constructor(options: ActivationOptions) {
    this.#options = options;
    const { platform, log } = options;
    platform.application.on("activate", () => {
      log.info("App activated");
      if (this.#mayShow()) void options.appWindows.showActiveAppWindow();
    });
    platform.application.on("did-become-active", () => {
      log.info("App became active");
      if (this.#mayShow()) this.#showUnlessForNotification();
    });
  }

  suppressForAWhile(): void {
    this.#isSuppressed = true;
    this.#options.platform.clock.after(SUPPRESSION_MS, () => {
      this.#isSuppressed = false;
    });
  }

  /** A click on a notification activates the client too, and means that window alone. */
  #showUnlessForNotification(): void {
    const { platform, appWindows, parts } = this.#options;
    const { notificationWindow, transcriptionWindow } = parts;
    if (notificationWindow.isVisible() && !platform.windows.focused()) return;
    void appWindows.showActiveAppWindow({ raiseWhenOnScreen: transcriptionWindow.isFocused() });
  }

  #mayShow(): boolean {
    const { platform, log } = this.#options;
    if (!platform.application.isReady()) log.info("Skipping window show - app not ready");
    else if (this.#isSuppressed) log.info("Skipping window show after background update");
    else return true;
    return false;
  }
}
