/*
 * Looks for updates on a timer or on request, keeps the one it finds as the offer, and has it
 * downloaded through the channel that suits the running system. Setup subscribes to the channel's
 * events, then starts the timer and a first check. A check reads the manifest, records the offer
 * and starts the download; its outcome comes back as events that mark the offer downloaded or drop
 * it. The downloading and installing flags keep new checks out, and two generation counters tell
 * code that resumes after an await whether its result is outdated. When to install is left to the
 * subclass.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import { Emitter, type Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { HostParts } from "@/host/startup/host-parts";
import type { QuitHandling } from "@/host/startup/quit-handling";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { VersionInfo } from "@/shared/bridge/payloads/updates";
import type { CrashReporter } from "@/shared/crash-reports/crash-reporter";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";
import { MsixChannel } from "../channels/msix-channel";
import { SquirrelChannel } from "../channels/squirrel-channel";
import type { UpdateChannel, UpdateEvents } from "../channels/update-channel";
import { getLatestVersionInfo, NO_UPDATE } from "../manifest/latest-version-info";
import { runningSystem } from "../manifest/select-release";
import { checkMacAdmin, isAppTranslocated } from "./mac-installation";

const CHECK_PERIOD_MS = 5 * MINUTE_MS;

export interface UpdateManagerOptions {
  readonly platform: Platform;
  readonly log: Log;
  readonly crashReports: Pick<CrashReporter, "captureException">;
  readonly settings: SettingsStore;
  readonly bridge: Pick<HostBridge, "sendToAllAppWindows" | "sendToWindow">;
  readonly appWindows: Pick<AppWindowRegistry, "showActiveAppWindow">;
  readonly mainWindow: Pick<MainWindow, "isVisible" | "blurClock">;
  readonly quitHandling: Pick<
    QuitHandling,
    "stopAppOwnedWork" | "keepsRunningInBackground" | "setKeepRunningInBackground"
  >;
  readonly parts: Pick<HostParts, "transcriptionManager" | "computerUseService">;
}

/**
 * A running check that later callers join instead of reading the manifest again. The other two
 * fields tell a joiner whether the answer fits the present release channel and whether the check
 * was allowed to download.
 */
interface CheckInFlight {
  readonly result: Promise<boolean>;
  readonly channelGeneration: number;
  readonly isForced: boolean;
}

/**
 * Finds updates and has them downloaded. There is at most one offer; it is pending, then downloaded. Whoever waits for
 * something here compares generations afterwards: a newer check or another release channel may have overtaken it.
 */
export abstract class UpdateChecks {
  protected readonly options: UpdateManagerOptions;
  /**
   * Shared with the channel, which gets it in the constructor and reports through it.
   */
  protected readonly updateEvents = new Emitter<UpdateEvents>();
  protected readonly channel: UpdateChannel;
  /** The offer. */
  protected newVersionInfo: VersionInfo | undefined;
  /**
   * Which release channel the offer came from. It isn't reset when the offer is dropped, so it
   * means something only together with newVersionInfo.
   */
  protected pendingUpdateIsRc = false;
  /**
   * While this is true, checks return false at once and a change of release channel discards
   * nothing.
   */
  protected installingUpdate = false;
  protected downloadingUpdate = false;
  protected rcChannelEnabled = false;
  /** Raised by every change of the release channel. */
  protected channelGeneration = 0;
  /** Who isn't one on macOS is asked for a password by an install, so nothing happens there unasked. */
  protected isMacAdmin = true;
  /** The last check couldn't read the manifest. */
  protected hadNoManifest = false;
  /**
   * Keeps a version that was announced without a download from being announced on each check.
   * Cleared when the offer is dropped or a check finds nothing.
   */
  #nonAdminAnnouncedVersion: string | undefined;
  /**
   * Raised when a check starts and when the release channel changes. A check that finds another
   * number after its fetch throws its result away.
   */
  #updateCheckGeneration = 0;
  #updateCheckInFlight: CheckInFlight | undefined;
  /**
   * Cancels the timer; undefined while polling is off, which the handling of a channel change
   * relies on.
   */
  #checkUpdatesInterval: Unsubscribe | undefined;

  constructor(options: UpdateManagerOptions) {
    this.options = options;
    const { platform, log } = options;
    this.channel = runningSystem(platform).isMsixPackage
      ? new MsixChannel(this.updateEvents, platform.updates, log)
      : new SquirrelChannel(this.updateEvents, platform, log);
  }

  /** Called once a download is there to be installed. */
  protected abstract scheduleBackgroundUpdate(): void;

  /** Called when an install that has begun won't end this process. */
  protected abstract giveUpInstall(): void;

  get isInstallingUpdate(): boolean {
    return this.installingUpdate;
  }

  /**
   * To be called once: nothing removes these listeners, so a second call would handle each event
   * twice. An unpackaged client gets neither listeners nor timer.
   */
  async setUpAutoUpdates(): Promise<void> {
    const { platform, log } = this.options;
    if (!platform.application.isPackaged) return;
    if (platform.system.name === "macos") {
      // Awaited before the first check, because isMacAdmin starts as true and that check would
      // otherwise download for somebody who should just be told.
      this.setIsMacAdmin(await checkMacAdmin(platform.system));
      log.info(`macOS admin check: user is ${this.isMacAdmin ? "an" : "not an"} admin`);
    }
    // The listeners are in place before the channel is set up, so they also get what it reports
    // during setup.
    this.updateEvents.on("download-started", () => {
      log.info("Update available");
      this.setDownloadingUpdate(true);
      // Checks would return as busy during a download anyway. A failed or discarded download
      // starts the timer again.
      this.stopCheckUpdatesInterval();
    });
    this.updateEvents.on("download-error", ({ error }) => this.#loseDownload(error));
    this.updateEvents.on("download-finished", () => this.#takeDownload());
    await this.channel.setup();
    log.info("Setting up auto update checking");
    // Started ahead of the first check, since that check may stop the timer again: by a download,
    // or by an announcement to a user who isn't an admin.
    this.startCheckUpdatesInterval();
    void this.maybePromptForUpdate();
  }

  startCheckUpdatesInterval(): void {
    // Keeps it to one timer, and makes a restart count the full period anew.
    this.stopCheckUpdatesInterval();
    this.#checkUpdatesInterval = this.options.platform.clock.every(
      CHECK_PERIOD_MS,
      () => void this.maybePromptForUpdate(),
    );
  }

  stopCheckUpdatesInterval(): void {
    this.#checkUpdatesInterval?.();
    this.#checkUpdatesInterval = undefined;
  }

  setIsMacAdmin(isMacAdmin: boolean): void {
    this.isMacAdmin = isMacAdmin;
  }

  getUpdateDownloadState(): { isDownloadingUpdate: boolean } {
    return { isDownloadingUpdate: this.downloadingUpdate };
  }

  /** The offer as it stands, or what the manifest has if that is something else. */
  async getCurrentVersionInfo(): Promise<VersionInfo> {
    const latest = await this.getLatestVersionInfo();
    const offer = this.hasCurrentChannelOffer() ? this.newVersionInfo : undefined;
    if (!latest) return offer ?? NO_UPDATE;
    // With 9.1.0 downloaded and 9.1.0 in the manifest, the offer is returned, as it alone says
    // updateDownloaded. With 9.1.1 in the manifest, or the offer not downloaded yet, the
    // manifest's entry is returned.
    const isOffer = offer?.availableUpdateVersion === latest.availableUpdateVersion;
    return offer?.updateDownloaded && isOffer ? offer : latest;
  }

  /** True when an update is on offer afterwards. Forced, it is downloaded whoever the user is. Never rejects. */
  async maybePromptForUpdate(forced = false): Promise<boolean> {
    // During a download or an install the answer is false at once, without a look at the manifest.
    if (this.#isBusy()) return false;
    if (this.#updateCheckInFlight) {
      return this.#waitForInFlightUpdateCheck(this.#updateCheckInFlight, forced);
    }
    const check: CheckInFlight = {
      result: this.#performUpdateCheck(forced),
      channelGeneration: this.channelGeneration,
      isForced: forced,
    };
    // Nothing is awaited between starting the check and this line, so an overlapping caller finds
    // it here and joins.
    this.#updateCheckInFlight = check;
    try {
      return await check.result;
    } finally {
      // The caller that started the check awaited it first, so this runs before any joiner
      // resumes. A joiner that has to check again thus finds the slot empty instead of the
      // finished check.
      if (this.#updateCheckInFlight === check) this.#updateCheckInFlight = undefined;
    }
  }

  /** Waits for a download that a check has started. */
  async waitForUpdateDownload({ showErrorDialog = true } = {}): Promise<boolean> {
    // Remembered before the wait, to tell afterwards whether this is still the offer that was
    // waited for.
    const { channelGeneration, newVersionInfo: offer } = this;
    if (offer?.updateDownloaded) {
      // Forced, because the page may be showing a download although none is needed.
      this.setDownloadingUpdate(false, true);
      return true;
    }
    this.setDownloadingUpdate(true);
    try {
      await this.#downloadEnd();
      // Compares the object, not the version: an offer that was dropped or replaced meanwhile
      // doesn't count as downloaded, even if the new one has the same version.
      if (this.channelGeneration !== channelGeneration || !offer || this.newVersionInfo !== offer)
        return false;
      offer.updateDownloaded = true;
      return true;
    } catch (error) {
      this.options.crashReports.captureException(error);
      if (showErrorDialog) await this.showDownloadError();
      return false;
    }
  }

  /** The release channel of whoever uses the client. */
  setRcChannelEnabled(enabled: boolean): void {
    // A selection that is sent again with the same result must not throw away a finished download.
    if (enabled === this.rcChannelEnabled) return;
    this.rcChannelEnabled = enabled;
    // The first counter makes a check in flight discard its result; the second tells joiners of
    // that check and those waiting for a download that the channel is another one.
    this.#updateCheckGeneration += 1;
    this.channelGeneration += 1;
    this.discardChannelMismatchedPendingUpdate();
  }

  /** The framework may still install what it has downloaded, once the client quits. */
  protected discardChannelMismatchedPendingUpdate(): void {
    if (this.installingUpdate) return;
    const isMismatched = this.newVersionInfo !== undefined && !this.hasCurrentChannelOffer();
    if (isMismatched) {
      this.options.log.info("Discarding staged update after release channel change", this.stagedFields());
      this.dropOffer();
      this.options.bridge.sendToAllAppWindows("update-available", NO_UPDATE);
      // With a download still running, the timer is left to its end: #takeDownload finds no offer
      // and starts it, and #loseDownload does so too.
      if (!this.downloadingUpdate) this.startCheckUpdatesInterval();
    }
    // Even without an offer the other channel may have something, so a running timer is reason
    // enough to look at once.
    if (isMismatched || this.#checkUpdatesInterval) this.recheckChannel();
  }

  protected recheckChannel(): void {
    this.maybePromptForUpdate().catch((error) =>
      this.options.log.error("Failed to check changed release channel", error),
    );
  }

  protected hasCurrentChannelOffer(): boolean {
    return this.newVersionInfo !== undefined && this.pendingUpdateIsRc === this.rcChannelEnabled;
  }

  /**
   * Forgetting the announced version too lets the same version be announced again if it comes
   * back.
   */
  protected dropOffer(): void {
    this.newVersionInfo = undefined;
    this.#nonAdminAnnouncedVersion = undefined;
  }

  protected stagedFields() {
    return {
      stagedVersion: this.newVersionInfo?.availableUpdateVersion ?? "unknown",
      stagedWasRc: this.pendingUpdateIsRc,
      rcChannelEnabled: this.rcChannelEnabled,
    };
  }

  protected getLatestVersionInfo(
    isReleaseCandidate = this.rcChannelEnabled,
  ): Promise<VersionInfo | undefined> {
    const { platform, log } = this.options;
    return getLatestVersionInfo(isReleaseCandidate, runningSystem(platform), log);
  }

  /** `forced` tells pages even when nothing has changed: one may have assumed a download. */
  protected setDownloadingUpdate(isDownloadingUpdate: boolean, forced = false): void {
    if (!forced && isDownloadingUpdate === this.downloadingUpdate) return;
    this.downloadingUpdate = isDownloadingUpdate;
    this.options.bridge.sendToAllAppWindows("update-download-state-changed", { isDownloadingUpdate });
  }

  protected startUpdateDownload(): void {
    const { log } = this.options;
    if (this.downloadingUpdate) {
      log.info("Skipping duplicate update download start request");
      return;
    }
    // Raised before the channel starts, so the download-started event that follows causes no
    // second message to pages. If starting throws, it is lowered again, or every later check would
    // return as busy.
    this.setDownloadingUpdate(true);
    try {
      this.channel.startDownload();
    } catch (error) {
      this.setDownloadingUpdate(false);
      this.newVersionInfo = undefined;
      log.error("Error while checking for updates", error);
    }
  }

  /** False when the framework can't take the offer, for instance on a full disk. */
  protected prepareUpdate(offer: VersionInfo): boolean {
    try {
      return this.channel.prepareUpdate(offer);
    } catch (error) {
      this.options.log.error("Error while checking for updates", error);
      return false;
    }
  }

  protected async showDownloadError(): Promise<void> {
    const message = "An error occurred while downloading an update. Please try again later.";
    await this.options.platform.dialogs.showMessage({ type: "error", message });
  }

  async #waitForInFlightUpdateCheck(check: CheckInFlight, forced: boolean): Promise<boolean> {
    const isOnOffer = await check.result;
    // Example: the channel changes while a check is fetching. The recheck joins that check, which
    // returns false as outdated; the generations differ, so a fresh check runs for the new
    // channel.
    if (check.channelGeneration !== this.channelGeneration) return this.maybePromptForUpdate(forced);
    // A check that nobody asked for may only have announced the update.
    const isDownloadMissing = forced && !check.isForced && isOnOffer && !this.#isBusy();
    // If the joined check announced 9.1.0 to a user who isn't an admin, a forced caller now checks
    // again to have it downloaded. If it started the download itself, the client is busy and its
    // answer stands.
    return isDownloadMissing ? this.maybePromptForUpdate(true) : isOnOffer;
  }

  async #performUpdateCheck(forced: boolean): Promise<boolean> {
    const { platform, log } = this.options;
    // Read once, so that the manifest entry fetched and the label put on the offer belong to the
    // same channel.
    const isRc = this.rcChannelEnabled;
    this.#updateCheckGeneration += 1;
    const generation = this.#updateCheckGeneration;
    const news = await this.getLatestVersionInfo(isRc);
    // A download that began during the fetch also ends this check. Replacing the offer now would
    // let #takeDownload mark the wrong version as downloaded.
    if (generation !== this.#updateCheckGeneration || this.#isBusy()) {
      log.debug("Discarding stale update check superseded by a newer check");
      return false;
    }
    // Set after the test above, so an outdated check leaves it alone.
    this.hadNoManifest = news === undefined;
    const offer = this.hasCurrentChannelOffer() ? this.newVersionInfo : undefined;
    // What was found before can be had without the manifest.
    const latest = news ?? (forced ? offer : undefined);
    // A background check that couldn't read the manifest ends here too, and keeps the offer.
    if (!latest?.availableUpdateUrl) {
      log.debug(`No update available. current version: ${env.VERSION}`);
      this.#nonAdminAnnouncedVersion = undefined;
      // Withdrawn only if the manifest was read and no longer has it. A downloaded offer stays, as
      // it can still be installed.
      if (news && offer && !offer.updateDownloaded) this.#withdraw(news);
      return false;
    }
    log.debug(`Update available. (current: ${env.VERSION}, latest: ${latest.availableUpdateVersion})`);
    // With 9.1.0 downloaded, a manifest at 9.1.0 stops here; one at 9.1.1 goes on and replaces the
    // offer.
    const isThere = offer?.updateDownloaded && offer.availableUpdateVersion === latest.availableUpdateVersion;
    // Downloaded again, it couldn't be installed in the meantime, and might get lost.
    if (isThere) return true;
    // Recorded before the download starts, because #download and startUpdateDownload clear it
    // again on failure.
    this.newVersionInfo = latest;
    this.pendingUpdateIsRc = isRc;
    if (!forced && platform.system.name === "macos" && !this.isMacAdmin) this.#announceOnly(latest);
    else this.#download(latest);
    return true;
  }

  /** The offer that nobody has downloaded yet is gone. */
  #withdraw(news: VersionInfo): void {
    this.dropOffer();
    this.options.bridge.sendToAllAppWindows("update-available", news);
  }

  #announceOnly(offer: VersionInfo): void {
    const { log, bridge } = this.options;
    if (offer.availableUpdateVersion === this.#nonAdminAnnouncedVersion) {
      log.info("Non-admin macOS user: update already announced, stopping background update polling");
    } else {
      this.#nonAdminAnnouncedVersion = offer.availableUpdateVersion;
      log.info("Non-admin macOS user: skipping background update download, showing badge only");
      bridge.sendToAllAppWindows("update-available", offer);
    }
    // From here on a request or a change of release channel brings the next check, not the clock.
    this.stopCheckUpdatesInterval();
  }

  /**
   * For a translocated app nothing is fetched, yet the offer is marked as downloaded, so
   * waitForUpdateDownload returns true at once.
   */
  #download(offer: VersionInfo): void {
    const { platform, log } = this.options;
    if (!this.prepareUpdate(offer)) this.newVersionInfo = undefined;
    // It can't be replaced where it runs. An install tells the user what to do.
    else if (isAppTranslocated(platform)) offer.updateDownloaded = true;
    else if (this.downloadingUpdate) {
      log.info("Skipping duplicate background update download because one is in progress");
    } else this.startUpdateDownload();
  }

  /** Resolves when the download is there; rejects when it failed or takes too long. */
  async #downloadEnd(): Promise<void> {
    const { platform, log } = this.options;
    const ends: Unsubscribe[] = [];
    try {
      await new Promise<void>((resolve, reject) => {
        ends.push(
          this.updateEvents.on("download-finished", resolve),
          this.updateEvents.on("download-error", ({ error }) => {
            log.error("Error while downloading update", error);
            reject(error);
          }),
          platform.clock.after(this.channel.downloadTimeoutMs, () =>
            reject(new Error("Update download timed out")),
          ),
        );
      });
    } finally {
      // Whichever end came first, the other listener and the timeout go as well; otherwise each
      // wait would leave some behind.
      for (const end of ends) end();
      // On a timeout no event lowers the flag, and checks would stay blocked.
      this.setDownloadingUpdate(false);
    }
  }

  #takeDownload(): void {
    const { log, bridge } = this.options;
    this.setDownloadingUpdate(false);
    const offer = this.newVersionInfo;
    if (!offer) {
      // Comes about when the release channel changes during a download: the offer is dropped at
      // once, the download runs to its end, and the restarted timer brings the next check.
      log.error("Finished downloading update, but no version info found");
      this.startCheckUpdatesInterval();
    } else if (this.hasCurrentChannelOffer()) {
      // Marked before it is sent, so pages receive it as downloaded.
      offer.updateDownloaded = true;
      log.info(`Update downloaded for version ${offer.availableUpdateVersion}`);
      bridge.sendToAllAppWindows("update-available", offer);
      this.scheduleBackgroundUpdate();
    } else {
      log.info("Discarding downloaded update after release channel change", {
        downloadedVersion: offer.availableUpdateVersion ?? "unknown",
        downloadedWasRc: this.pendingUpdateIsRc,
        rcChannelEnabled: this.rcChannelEnabled,
      });
      this.dropOffer();
      this.startCheckUpdatesInterval();
      // Works at once because the downloading flag was lowered above; otherwise the check would
      // return as busy.
      this.recheckChannel();
    }
  }

  #loseDownload(error: Error): void {
    const { platform, log } = this.options;
    const feedAddress = platform.updates.feedAddress();
    log.error("Error while checking for updates", error, { ...this.newVersionInfo, feedAddress });
    // Without an offer the next check treats the same version as new and downloads it again.
    this.newVersionInfo = undefined;
    this.setDownloadingUpdate(false);
    // An install may be what was waiting for this download, and it can't go on without it.
    if (this.installingUpdate) this.giveUpInstall();
    this.startCheckUpdatesInterval();
  }

  #isBusy(): boolean {
    return this.downloadingUpdate || this.installingUpdate;
  }
}
