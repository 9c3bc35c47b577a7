import type { Log } from "@/host/logging/log";
import type { Cancellable } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { HostParts } from "./host-parts";

export interface QuitHandlingOptions {
  readonly platform: Platform;
  readonly log: Log;
  readonly mainWindow: MainWindow;
  readonly appWindows: Pick<AppWindowRegistry, "all" | "onAppWindowClose">;
  readonly parts: Pick<HostParts, "transcriptionManager" | "computerUseService">;
  /** What runs for as long as the process does. Stops only once the quit can't be kept back any more. */
  readonly stopMonitors: () => void;
}

/** Decides what a quit means: the end, the end once everything has stopped, or a life in the background. */
export class QuitHandling {
  readonly #options: QuitHandlingOptions;
  #keepsRunningInBackground: boolean;
  #isRestartingForPermission = false;
  #relaunchesOnShutdown = false;
  /** Marks one quit as the close command's, which goes on in the background whatever else holds. */
  #isNextQuitAClose = false;
  #isQuitAllowed = false;
  #stopInProgress: Promise<void> | undefined;

  constructor(options: QuitHandlingOptions) {
    this.#options = options;
    const { application, system } = options.platform;
    // Only where a tray brings the client back, and not while developing, where a quit is meant.
    this.#keepsRunningInBackground = application.isPackaged && system.name !== "linux";
  }

  registerQuitHandling(): void {
    const { application, power, system } = this.#options.platform;
    application.on("will-quit", (event) => this.#decide(event));
    power.on("shutdown", () => {
      if (this.#relaunchesOnShutdown) application.relaunchAfterQuit();
      this.setKeepRunningInBackground(false);
    });
    if (system.name === "macos") power.on("suspend", () => void this.#stopRecordingBeforeSuspend());
    if (system.name === "linux") this.#quitWithLastWindow();
  }

  /** There is no tray there that would bring the client back: it would go on unseen. */
  #quitWithLastWindow(): void {
    const { appWindows, mainWindow, platform } = this.#options;
    appWindows.onAppWindowClose(() => {
      platform.clock.after(0, () => {
        const isAnyLeft = appWindows.all().some((window) => window.isVisible());
        if (!isAnyLeft && !mainWindow.isQuitting()) platform.application.quit();
      });
    });
  }

  get keepsRunningInBackground(): boolean {
    return this.#keepsRunningInBackground;
  }

  setKeepRunningInBackground(keepsRunning: boolean): void {
    this.#keepsRunningInBackground = keepsRunning;
  }

  /** The client must really end once, so that a permission which the user gave takes effect. */
  setPermissionRestart(isRestarting: boolean): void {
    this.#isRestartingForPermission = isRestarting;
  }

  setRelaunchOnShutdown(relaunches: boolean): void {
    this.#relaunchesOnShutdown = relaunches;
  }

  /** What "Close Korvel" does. */
  closeApplication(): void {
    this.#isNextQuitAClose = true;
    this.#options.platform.application.quit();
  }

  async confirmQuit(): Promise<void> {
    const { mainWindow, platform } = this.#options;
    await mainWindow.show();
    const window = mainWindow.getWindow();
    const [quit, cancel] = [0, 1];
    const answer = await platform.dialogs.showMessage(
      {
        type: "question",
        title: "Quit Korvel?",
        message: "Quit Korvel?",
        detail:
          "Meeting notifications and recordings will not work after quitting.\nAre you sure you want to quit?",
        buttons: ["Quit", "Cancel"],
        defaultButton: quit,
        cancelButton: cancel,
      },
      window,
    );
    if (answer !== quit) return;
    this.setKeepRunningInBackground(false);
    platform.application.quit();
  }

  /** True when nothing would be lost, or the user doesn't mind. */
  async confirmRestartWhileRecording(): Promise<boolean> {
    const { parts, platform } = this.#options;
    if (!parts.transcriptionManager.ongoingRecording) return true;
    const [restart, cancel] = [0, 1];
    const answer = await platform.dialogs.showMessage(
      {
        type: "question",
        message: "Restart Korvel?",
        detail: "Restarting Korvel stops the current recording.",
        buttons: ["Restart", "Cancel"],
        defaultButton: restart,
        cancelButton: cancel,
      },
      platform.windows.focused(),
    );
    return answer === restart;
  }

  /** False when the user refused. */
  async restartApplication(): Promise<boolean> {
    if (!(await this.confirmRestartWhileRecording())) return false;
    const { application } = this.#options.platform;
    application.relaunchAfterQuit();
    application.quit();
    return true;
  }

  /** Rejects when nobody confirms that the control of the desktop has ended. */
  async stopAppOwnedWork(): Promise<void> {
    const { log, parts } = this.#options;
    const { transcriptionManager, computerUseService } = parts;
    // Also without one: the last words of a recording that was just stopped may still be on their way.
    const recordingStopped = transcriptionManager
      .stopTranscription({ shouldTriggerAgent: false })
      .catch((error) => log.error("Error stopping ongoing recording before quit", error));
    try {
      await Promise.all([recordingStopped, computerUseService.shutdown()]);
    } catch (error) {
      computerUseService.resumeAfterShutdown();
      throw error;
    }
  }

  #decide(event: Cancellable): void {
    const { platform, log, parts, stopMonitors } = this.#options;
    const isClose = this.#isNextQuitAClose;
    this.#isNextQuitAClose = false;
    if (this.#keepsRunningInBackground && (!this.#isRestartingForPermission || isClose)) {
      log.info("Preventing app termination");
      event.cancel();
      void parts.transcriptionManager.stopTranscription({ shouldTriggerAgent: false });
      platform.application.setDockIconVisible(false);
    } else if (this.#isQuitAllowed) {
      log.info("Allowing app termination");
      stopMonitors();
    } else {
      event.cancel();
      this.#stopInProgress ??= this.#stopThenQuit();
    }
  }

  async #stopThenQuit(): Promise<void> {
    const { platform, log, mainWindow } = this.#options;
    log.info("Stopping app-owned work before quitting");
    try {
      await this.stopAppOwnedWork();
      this.#isQuitAllowed = true;
      log.info("App-owned work stopped. Quitting app");
      platform.clock.after(0, () => platform.application.quit());
    } catch (error) {
      this.#stopInProgress = undefined;
      log.error("Computer Use shutdown was not confirmed before quit", error);
      platform.application.forgetRelaunch();
      // The quit has closed it, and it tells why the client is still there.
      void mainWindow.show();
    }
  }

  async #stopRecordingBeforeSuspend(): Promise<void> {
    const { log, parts } = this.#options;
    if (!parts.transcriptionManager.ongoingRecording) return;
    log.info("Stopping ongoing recording because system is suspending");
    try {
      await parts.transcriptionManager.stopTranscription({ shouldTriggerAgent: true });
    } catch (error) {
      log.error("Error stopping ongoing recording before system suspension", error);
    }
  }
}
