/*
 * Runs updates through the framework's feed, which differs by system: Windows gets the address
 * itself, macOS a local JSON document that contains it. `prepareUpdate` has to set that feed
 * before `startDownload` checks it, and the outcome arrives through `events`. On macOS
 * `quitAndInstall` first takes away the listeners that would hold back the quit, and puts them
 * back when the install fails.
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Log } from "@/host/logging/log";
import type { Emitter } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import { pause } from "@/host/platform/waiting";
import type { VersionInfo } from "@/shared/bridge/payloads/updates";
import { MINUTE_MS } from "@/shared/durations";
import { followFramework } from "./follow-framework";
import { stripQuitListenersForUpdate } from "./strip-quit-listeners";
import type { UpdateChannel, UpdateEvents } from "./update-channel";

/** The installer still holds the program's files for a while after it has started the client. */
const WINDOWS_SETUP_MS = 15_000;

export type SquirrelPlatform = Pick<Platform, "application" | "clock" | "system" | "updates" | "windows">;

/** Updates of macOS, and of Windows where an installer brought the client. */
export class SquirrelChannel implements UpdateChannel {
  readonly events: Emitter<UpdateEvents>;
  readonly downloadTimeoutMs = 2 * MINUTE_MS;
  readonly UPDATES_FEED_FOLDER: string;
  readonly #platform: SquirrelPlatform;
  readonly #log: Log;

  constructor(events: Emitter<UpdateEvents>, platform: SquirrelPlatform, log: Log) {
    this.events = events;
    this.#platform = platform;
    this.#log = log;
    const { isPackaged, folders } = platform.application;
    this.UPDATES_FEED_FOLDER = isPackaged ? folders.userData : join(folders.userData, "logs");
    followFramework(platform.updates, events);
    platform.updates.on("before-quit-for-update", () =>
      log.info("Update framework is about to quit the app", { windowCount: platform.windows.all().length }),
    );
  }

  async setup(): Promise<void> {
    const { clock, system } = this.#platform;
    // Only Windows has to wait for the installer; elsewhere this resolves at once.
    if (system.name !== "windows") return;
    await pause(clock, WINDOWS_SETUP_MS);
  }

  /** macOS takes no address of a download, only one of a document that names it. */
  createUpdatesMetadataFile(url: string): string {
    const path = join(this.UPDATES_FEED_FOLDER, "feed.json");
    // Makes missing parent folders too, and doesn't fail when the folder is there already. The
    // file is overwritten, so it names only the latest offer.
    mkdirSync(this.UPDATES_FEED_FOLDER, { recursive: true });
    writeFileSync(path, JSON.stringify({ url }));
    return path;
  }

  prepareUpdate({ availableUpdateUrl }: VersionInfo): boolean {
    const { system, updates } = this.#platform;
    // Refused before the framework is touched, so an address set earlier stays in force.
    if (!availableUpdateUrl || system.name === "linux") return false;
    if (system.name === "windows") updates.setFeedAddress(availableUpdateUrl);
    else
      updates.setFeedAddress(pathToFileURL(this.createUpdatesMetadataFile(availableUpdateUrl)).href, "json");
    return true;
  }

  hasPreparedUpdate = () => this.#platform.updates.feedAddress() !== "";
  startDownload = () => this.#platform.updates.checkForUpdates();

  quitAndInstall(): void {
    const { system, updates } = this.#platform;
    if (system.name !== "macos") {
      updates.quitAndInstall();
      return;
    }
    // This must come before `quitAndInstall`, whose quit would otherwise meet the listeners that
    // keep the client running.
    const undo = stripQuitListenersForUpdate(this.#platform, this.#log);
    // An install can fail later, through an event, as well as by throwing below. The handler takes
    // itself off first, because `undo` registers the listeners anew and a second error would add
    // them twice.
    const stopListening = updates.on("error", () => {
      stopListening();
      undo();
    });
    try {
      updates.quitAndInstall();
    } catch (error) {
      // Without this, a later error event would run `undo` again. The error is thrown on, so that
      // the caller learns that no install is under way.
      stopListening();
      undo();
      throw error;
    }
  }
}
