import { readFileSync } from "node:fs";
import type { DesktopState, DownloadOutcome } from "@/shared/local-service/desktop-control";
import { Emitter, type Unsubscribe } from "../events";
import type { Application, HostClock, UpdateFramework, UpdateFrameworkEvents } from "../platform";

interface ShellUpdatesOptions {
  readonly clock: HostClock;
  readonly application: Pick<Application, "on" | "quit" | "relaunchAfterQuit">;
  readonly install: (version: string) => void;
}

/** Long enough to be seen. */
const DOWNLOAD_MS = 4000;
/** An update that isn't there can't tell its version. The address of its download does. */
const VERSION = /\/(\d+\.\d+\.\d+(?:-\w+\.\d+)?)\//;

/** Plays the update framework. It fetches nothing and runs nothing: an install is only a new version number. */
export class ShellUpdates extends Emitter<UpdateFrameworkEvents> implements UpdateFramework {
  readonly #options: ShellUpdatesOptions;
  #outcome: DownloadOutcome = "finish";
  #feed: { readonly address: string; readonly kind: "json" | undefined } | undefined;
  #downloading: string | undefined;
  #downloaded: string | undefined;
  #stopTimer: Unsubscribe = () => {};

  constructor(options: ShellUpdatesOptions) {
    super();
    this.#options = options;
  }

  feedAddress = () => this.#feed?.address ?? "";

  setFeedAddress(address: string, kind?: "json"): void {
    this.#feed = { address, kind };
  }

  checkForUpdates(): void {
    if (this.#downloading !== undefined) return;
    const version = VERSION.exec(this.#downloadAddress())?.[1];
    if (version === undefined) throw new Error("The feed has no update.");
    this.#downloading = version;
    this.#later(0, () => {
      this.emit("update-available", undefined);
      this.#later(DOWNLOAD_MS, () => this.#settle());
    });
  }

  quitAndInstall(): void {
    const version = this.#downloaded;
    if (version === undefined) throw new Error("No update is downloaded.");
    const { application, install } = this.#options;
    // Not before the end: until then the running version is the old one, and the quit may still be kept back.
    application.on("quit", () => install(version));
    application.relaunchAfterQuit();
    this.emit("before-quit-for-update", undefined);
    application.quit();
  }

  /** How downloads go from now on. The one under way ends at once, unless it is to wait. */
  play(outcome: DownloadOutcome): void {
    this.#outcome = outcome;
    if (this.#downloading !== undefined) this.#settle();
  }

  state(): DesktopState["updates"] {
    return {
      outcome: this.#outcome,
      downloading: this.#downloading ?? null,
      downloaded: this.#downloaded ?? null,
    };
  }

  #settle(): void {
    this.#stopTimer();
    if (this.#outcome === "wait") return;
    const version = this.#downloading;
    this.#downloading = undefined;
    if (this.#outcome === "fail") {
      this.emit("error", { error: new Error("The update couldn't be downloaded.") });
    } else {
      this.#downloaded = version;
      this.emit("update-downloaded", undefined);
    }
  }

  #later(ms: number, run: () => void): void {
    this.#stopTimer = this.#options.clock.after(ms, run);
  }

  #downloadAddress(): string {
    if (!this.#feed) return "";
    const { address, kind } = this.#feed;
    return kind === "json" ? String(JSON.parse(readFileSync(new URL(address), "utf8")).url) : address;
  }
}
