/*
 * Takes an update from an offer to an install, on top of the checks and downloads that the parent
 * class provides. A page's request, a forced upgrade, a user's check and the background path all
 * end in quitAndInstallUpdate, which stops running work, stores what the next start needs and then
 * has the channel quit. The offer, the channel generation and the installing flag are shared with
 * the parent and may change during an await, so longer steps take a snapshot first and compare it
 * afterwards. giveUpInstall undoes an install that was begun.
 */
import type { VersionInfo } from "@/shared/bridge/payloads/updates";
import { env } from "@/shared/env/host-env";
import { compareAppVersions } from "../manifest/version-order";
import { BackgroundInstalls } from "./background-installs";
import { isAppTranslocated } from "./mac-installation";
import { UpdateChecks, type UpdateManagerOptions } from "./update-checks";

/** The host's one owner of updates: finds them, downloads them, and quits the client to have them installed. */
export class UpdateManager extends UpdateChecks {
  readonly #backgroundInstalls: BackgroundInstalls;
  /**
   * Covers the whole user check, including the time its dialog waits for an answer, when
   * downloadingUpdate alone would no longer hold back a second one.
   */
  #userFacingCheckInProgress = false;
  /** What a quit meant before the install that is under way. */
  #keptRunningInBackground = false;

  constructor(options: UpdateManagerOptions) {
    super(options);
    this.#backgroundInstalls = new BackgroundInstalls({
      ...options,
      // Passed as functions, so that each call reads the offer of that moment and not the one at
      // construction.
      offer: () => this.newVersionInfo,
      install: () => this.quitAndInstallUpdate(true),
    });
  }

  /** The one road to an install. Rejects when the framework refuses. */
  async quitAndInstallUpdate(isBackgroundUpdate = false): Promise<void> {
    const { platform, log, quitHandling, parts } = this.options;
    const offer = this.newVersionInfo;
    // A refusal here resolves like a success. A caller that must know whether an install began has
    // to look at installingUpdate, as installDownloadedUpdate does.
    if (!offer || !this.#isReadyToInstall()) {
      log.warn("Ignoring install without an authorized downloaded update");
      return;
    }
    // The generation is copied before anything is awaited. If it is 4 here and 5 once the work has
    // stopped, the channel was switched meanwhile and the install is abandoned.
    const { channelGeneration, isMacAdmin, installingUpdate } = this;
    const { availableUpdateVersion: version = "unknown", updateDownloaded } = offer;
    log.info("quitAndInstallUpdate called", {
      isBackgroundUpdate,
      version,
      updateDownloaded,
      isMacAdmin,
      installingUpdate,
    });
    if (isAppTranslocated(platform)) return this.#refuseTranslocated(isBackgroundUpdate);
    if (installingUpdate) {
      log.info("Update install already in progress, ignoring duplicate request");
      return;
    }

    // Set before the first await, so that a second request arriving while work is being stopped
    // meets the check above and returns.
    this.installingUpdate = true;
    // Must be read before the value is set to false further down, or giveUpInstall would have
    // nothing true to restore.
    this.#keptRunningInBackground = quitHandling.keepsRunningInBackground;
    log.info("Stopping Computer Use before update install");
    try {
      // The end of the process may come at once, and must find no recording under way.
      await quitHandling.stopAppOwnedWork();
    } catch (error) {
      log.error("Computer Use shutdown was not confirmed before update", error);
      this.installingUpdate = false;
      if (channelGeneration !== this.channelGeneration) this.discardChannelMismatchedPendingUpdate();
      return;
    }
    // Stopping the work gave other code a turn, so both the channel and the offer are checked
    // again. The process will live on in this branch, hence the work is resumed and the flag
    // cleared.
    if (channelGeneration !== this.channelGeneration || !this.#isReadyToInstall()) {
      parts.computerUseService.resumeAfterShutdown();
      this.installingUpdate = false;
      this.discardChannelMismatchedPendingUpdate();
      return;
    }

    // Stored before the quit, because the process may end before any later line runs.
    this.#rememberInstall(isBackgroundUpdate);
    quitHandling.setKeepRunningInBackground(false);
    try {
      log.info("Invoking update channel quitAndInstall");
      this.channel.quitAndInstall();
      // A return isn't the end of the install: installingUpdate stays true until the process ends
      // or giveUpInstall clears it.
      log.info("Update channel quitAndInstall returned; awaiting shutdown");
    } catch (error) {
      log.error("Update channel quitAndInstall threw", error);
      this.giveUpInstall();
      throw error;
    }
  }

  notifyBackgroundUpdateFailed(expectedVersion: string): void {
    this.#backgroundInstalls.notifyBackgroundUpdateFailed(expectedVersion);
  }

  /** A page asks to install what is downloaded. */
  async installDownloadedUpdate(): Promise<void> {
    try {
      await this.#installNewest();
    } finally {
      // The page waits for the end of the client, which won't come.
      if (!this.installingUpdate) {
        // Reached after a rejection too, since giveUpInstall has cleared the flag by then. Sending
        // the current offer lets pages leave their waiting state.
        const offer = await this.getCurrentVersionInfo();
        this.options.bridge.sendToAllAppWindows("update-available", offer);
      }
    }
  }

  /** For a client that the service no longer accepts. */
  async forceUpgrade(): Promise<void> {
    const { log } = this.options;
    log.info("Starting force upgrade");
    // A new check is skipped only for an offer of the current channel that is prepared and either
    // downloading or downloaded. If one of these fails, what is at hand can't be relied on for the
    // upgrade.
    const isUnderWay = this.downloadingUpdate || this.newVersionInfo?.updateDownloaded === true;
    if (!this.hasCurrentChannelOffer() || !this.channel.hasPreparedUpdate() || !isUnderWay) {
      await this.maybePromptForUpdate(true);
    }
    // Asked a second time because the check above may have ended without an offer.
    if (!this.hasCurrentChannelOffer()) {
      log.warn("Force upgrade found no update for the current release channel");
      await this.#showNoUpdateNow();
      return;
    }
    log.info(`Will update to version ${this.newVersionInfo?.availableUpdateVersion}. Starting download`);
    if (!(await this.waitForUpdateDownload())) return;
    log.info("Update downloaded. Quitting and installing");
    // Counts as a manual install, since the argument defaults to false: the expected version is
    // stored for consumeCompletedManualUpdate.
    await this.quitAndInstallUpdate();
  }

  /** "Check for Updates...", wherever that is chosen. */
  async userFacingUpdatesCheck(): Promise<void> {
    const { log } = this.options;
    log.info("User is checking for updates");
    if (this.downloadingUpdate) {
      log.info("Ignoring user update check because an update download is already in progress");
      return;
    }
    if (this.#userFacingCheckInProgress) {
      log.info("Ignoring user update check because one is already showing its dialog");
      // The page that asks has assumed a download.
      this.setDownloadingUpdate(false, true);
      return;
    }
    this.#userFacingCheckInProgress = true;
    try {
      await this.#runUserFacingUpdatesCheck();
    } finally {
      // Cleared even when the check throws, or later checks would be ignored until the next start.
      this.#userFacingCheckInProgress = false;
    }
  }

  /** At the start: the version that the user had installed, if this is it. */
  consumeCompletedManualUpdate(): { version: string } | null {
    const { settings, log } = this.options;
    const expectedVersion = settings.getSetting("pendingManualUpdateVersion");
    if (expectedVersion === undefined) return null;
    // Deleted before the comparison, so a result is reported once at most. With "1.2.0" stored, a
    // client running 1.2.0 returns that version, while one still running 1.1.0 logs a warning and
    // returns null.
    settings.deleteSetting("pendingManualUpdateVersion");
    if (expectedVersion === env.VERSION) return { version: env.VERSION };
    const currentVersion = env.VERSION;
    log.warn("Manual update did not install the expected version", { expectedVersion, currentVersion });
    return null;
  }

  protected scheduleBackgroundUpdate(): void {
    if (this.isMacAdmin) this.#backgroundInstalls.scheduleBackgroundUpdate();
    else this.options.log.info("Non-admin macOS user: skipping background update scheduling");
  }

  /**
   * Reverses what quitAndInstallUpdate set up. Both stored keys are deleted, as this method isn't
   * told whether the install was a manual or a background one.
   */
  protected giveUpInstall(): void {
    const { settings, quitHandling, parts } = this.options;
    this.installingUpdate = false;
    quitHandling.setKeepRunningInBackground(this.#keptRunningInBackground);
    parts.computerUseService.resumeAfterShutdown();
    // Left behind, they would tell the next start of an install that never was.
    settings.deleteSetting("pendingManualUpdateVersion");
    settings.deleteSetting("stateBeforeBackgroundUpdate");
  }

  async #runUserFacingUpdatesCheck(): Promise<void> {
    const { platform, log } = this.options;
    let isFound = true;
    if (!this.newVersionInfo?.updateDownloaded) {
      log.info("No update was cached locally. Checking for the remote latest version");
      isFound = await this.maybePromptForUpdate(true);
    }
    // Without an offer there are three endings: the check reported an update that is no longer
    // held, which shows a download error; no manifest was available, which asks to try later; or
    // the check found nothing, which says so.
    if (!this.newVersionInfo) {
      this.setDownloadingUpdate(false, true);
      // Nobody may be told that this is the latest version when nobody knows.
      if (isFound) await this.showDownloadError();
      else if (this.hadNoManifest) await this.#showNoUpdateNow();
      else await this.#tellUpToDate();
      return;
    }
    log.info(`Will update to version ${this.newVersionInfo.availableUpdateVersion}. Starting download`);
    if (await this.waitForUpdateDownload()) {
      log.info("Update downloaded. Prompting user to close the app");
      // The numbers are positions in the buttons list below and must change with its order.
      // Dismissing the dialog counts as "Later".
      const [later, restart] = [0, 1];
      const answer = await platform.dialogs.showMessage({
        type: "info",
        message: "An update is available. Please restart the app to install it.",
        buttons: ["Later", "Restart and Install"],
        defaultButton: restart,
        cancelButton: later,
      });
      if (answer === restart) return this.quitAndInstallUpdate();
      log.info("User chose to update later.");
    }
    // Reached after "Later" and after a download that didn't succeed, so that checks go on.
    // Choosing the restart returns before this.
    this.startCheckUpdatesInterval();
  }

  async #tellUpToDate(): Promise<void> {
    const { platform, appWindows, bridge } = this.options;
    const window = await appWindows.showActiveAppWindow();
    // A window shows the news itself; the system dialog is the fallback when there is none to
    // show.
    if (window) return bridge.sendToWindow(window, "update-not-available");
    await platform.dialogs.showMessage({
      type: "info",
      message: "There are currently no updates available.",
    });
  }

  async #showNoUpdateNow(): Promise<void> {
    const message = "No update is available right now. Please try again later.";
    await this.options.platform.dialogs.showMessage({ type: "error", message });
  }

  async #installNewest(): Promise<void> {
    const { log } = this.options;
    log.info("User requested install of a downloaded update");
    // The offer is kept by reference. The later comparison is by identity, so it notices a
    // replacement even when that names the same version.
    const { newVersionInfo: offer, channelGeneration } = this;
    if (!offer?.updateDownloaded) {
      log.warn("Ignoring install request because no downloaded update is available");
      return;
    }
    if (!this.hasCurrentChannelOffer()) {
      log.info("Ignoring install of an update staged for a different release channel", this.stagedFields());
      this.dropOffer();
      this.recheckChannel();
      return;
    }
    // True means that a newer offer has taken the place of this one. False means that the
    // downloaded one is still meant to be installed, provided that the checks below agree.
    const isNewer = await this.#prepareNewerUpdateIfAvailable(offer);
    // The newer offer was lost or reset again after its download, so nothing is ready to install.
    if (isNewer && !this.newVersionInfo?.updateDownloaded) return;
    if (channelGeneration !== this.channelGeneration) {
      log.info("Aborting install: release channel changed while preparing it");
    } else if (!isNewer && this.newVersionInfo !== offer) {
      log.info("Aborting install: an update check replaced the offer while preparing it");
    } else if (!this.#isReadyToInstall()) {
      const fields = this.stagedFields();
      log.info("Aborting install: staged update no longer matches the current channel", fields);
      this.dropOffer();
      this.recheckChannel();
    } else await this.quitAndInstallUpdate();
  }

  /** A last look, so that nobody installs what was downloaded hours ago and is old by now. */
  async #prepareNewerUpdateIfAvailable(offer: VersionInfo): Promise<boolean> {
    const { platform, log } = this.options;
    // Copied before the fetch: the generation to notice a switch of channel, the candidate mark so
    // that restore can put it back with its offer.
    const { channelGeneration, rcChannelEnabled, pendingUpdateIsRc } = this;
    const downloadedVersion = offer.availableUpdateVersion;
    if (!downloadedVersion) return false;
    const latest = await this.getLatestVersionInfo(rcChannelEnabled);
    // After a switch of channel or with another download running, the shared offer belongs to
    // someone else and is left untouched.
    if (channelGeneration !== this.channelGeneration || this.downloadingUpdate) return false;
    const latestVersion = latest?.availableUpdateVersion;
    if (!latest?.availableUpdateUrl || !latestVersion) return false;
    // With 1.2.0 downloaded and 1.2.0 latest this returns false and keeps the download; with 1.3.0
    // latest it goes on.
    if (!compareAppVersions(downloadedVersion, latestVersion)) return false;

    log.info("Newer update available before install; downloading latest version", {
      downloadedVersion,
      latestVersion,
    });
    // Puts back the very same offer object, which the identity check in #installNewest depends on,
    // and returns false so that callers can return its result directly. After a switch of channel
    // it restores nothing.
    const restore = (reason: string) => {
      log.warn(`${reason}; installing downloaded update`);
      if (channelGeneration === this.channelGeneration) {
        this.newVersionInfo = offer;
        this.pendingUpdateIsRc = pendingUpdateIsRc;
        this.prepareUpdate(offer);
      }
      return false;
    };
    this.newVersionInfo = latest;
    this.pendingUpdateIsRc = rcChannelEnabled;
    if (!this.prepareUpdate(latest)) return restore("Unable to configure feed for newer update");
    if (isAppTranslocated(platform)) {
      // Nothing is downloaded here. The mark lets the request pass the readiness check and reach
      // quitAndInstallUpdate, where a translocated app is refused with an explanation.
      latest.updateDownloaded = true;
      return true;
    }
    this.startUpdateDownload();
    if (!this.newVersionInfo) return restore("Failed to start newer update download");
    // The error dialog is held back because a failure still leaves the earlier download to
    // install.
    const isDownloaded = await this.waitForUpdateDownload({ showErrorDialog: false });
    return isDownloaded || restore("Newer update download failed");
  }

  async #refuseTranslocated(isBackgroundUpdate: boolean): Promise<void> {
    const { platform, log } = this.options;
    // A background attempt only logs, since no user asked for it and a dialog would come from
    // nowhere.
    if (isBackgroundUpdate) {
      log.error("Stopping background update of translocated app");
      return;
    }
    log.warn("Can not update app that is running in macOS App Translocation.");
    await platform.dialogs.showMessage({
      type: "warning",
      title: "Cannot update Korvel while running on a read-only volume.",
      message: "Please move Korvel to your Applications folder and restart the application.",
    });
  }

  /** The next start reads what it is the result of. */
  #rememberInstall(isBackgroundUpdate: boolean): void {
    const { platform, log, settings, mainWindow } = this.options;
    const version = this.newVersionInfo?.availableUpdateVersion;
    // A background install stores the window and Dock state along with the version; a manual one
    // stores the version alone, and nothing when it is unknown.
    if (isBackgroundUpdate) {
      const state = {
        mainWindowWasOpened: mainWindow.isVisible(),
        dockWasVisible: platform.system.name === "macos" && platform.application.isDockIconVisible(),
        expectedVersion: version ?? "unknown",
        storedAt: platform.clock.now(),
      };
      log.info("Persisting stateBeforeBackgroundUpdate", state);
      settings.setSetting("stateBeforeBackgroundUpdate", state);
    } else if (version !== undefined) settings.setSetting("pendingManualUpdateVersion", version);
  }

  #isReadyToInstall(): boolean {
    return this.newVersionInfo?.updateDownloaded === true && this.hasCurrentChannelOffer();
  }
}
