import type { ComputerUseImage } from "@/api/types";
import type { ControlOverlay } from "@/host/computer-use/service/computer-use-neighbours";
import type { Log } from "@/host/logging/log";
import type { HostClock, Platform } from "@/host/platform/platform";
import type { NativeWindow, WindowOptions } from "@/host/platform/window";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";
import { CONTROL_PAGE, STOP_ADDRESS, updateScript } from "./control-page";

const WIDTH = 320;
const HEIGHT = 200;
const MARGIN = 16;

/** The assistant waits for the window: what it does must be seen. */
const LOAD_LIMIT_MS = 30_000;

export interface ComputerUseOverlayWindowOptions {
  readonly platform: Pick<Platform, "system" | "displays" | "windows" | "clock">;
  readonly log: Log;
}

/** The small window above all others that shows what the assistant last saw, and stops it. Only macOS has it. */
export class ComputerUseOverlayWindow implements ControlOverlay {
  readonly #platform: ComputerUseOverlayWindowOptions["platform"];
  readonly #log: Log;
  #window: NativeWindow | undefined;
  #creation: Promise<boolean> | undefined;
  #activity: ComputerUseActivity | null = null;
  #previewUrl: string | null = null;
  #stop: (() => Promise<unknown>) | undefined;
  #stopInFlight = false;

  constructor({ platform, log }: ComputerUseOverlayWindowOptions) {
    this.#platform = platform;
    this.#log = log;
  }

  update(activity: ComputerUseActivity | null, stop?: () => Promise<unknown>): void {
    if (!this.#isSupported()) return;
    this.#activity = activity;
    if (!activity) {
      this.#stop = undefined;
      this.#previewUrl = null;
      this.hide();
      return;
    }
    if (stop) this.#stop = stop;
    this.ensureReady().catch((error) =>
      this.#log.warn("Failed to prepare the Computer Use control", { error }),
    );
    void this.#render();
  }

  /** True once there is a window, even one that has nothing to show yet. */
  ensureReady(): Promise<boolean> {
    if (!this.#isSupported()) return Promise.resolve(false);
    if (this.#creation) return this.#creation;
    if (this.#window) return Promise.resolve(true);
    const creation = this.#create().finally(() => {
      if (this.#creation === creation) this.#creation = undefined;
    });
    this.#creation = creation;
    return creation;
  }

  setPreview({ mime_type, data_base64 }: ComputerUseImage): void {
    // A picture that comes after the end would be the first to show the next time.
    if (!this.#isSupported() || !this.#activity) return;
    this.#previewUrl = `data:${mime_type};base64,${data_base64}`;
    void this.#render();
  }

  hide(): void {
    const window = this.#window;
    this.#window = undefined;
    this.#creation = undefined;
    window?.destroy();
  }

  async requestStop(): Promise<void> {
    if (!this.#stop || this.#stopInFlight) return;
    this.#stopInFlight = true;
    void this.#render();
    try {
      await this.#stop();
    } catch (error) {
      this.#log.error("Could not stop Computer Use from the control", { error });
    } finally {
      this.#stopInFlight = false;
      void this.#render();
    }
  }

  #isSupported(): boolean {
    return this.#platform.system.name === "macos";
  }

  async #create(): Promise<boolean> {
    let window: NativeWindow | undefined;
    const isCurrent = () => window !== undefined && this.#window === window && !window.isClosed();
    try {
      window = this.#platform.windows.open(this.#windowOptions());
      this.#window = window;
      window.on("closed", () => {
        if (this.#window === window) this.#window = undefined;
      });
      window.page.on("will-navigate", (event) => {
        // The page has nowhere else to go either.
        event.cancel();
        if (event.address.startsWith(STOP_ADDRESS)) void this.requestStop();
      });
      await load(window, this.#platform.clock);
      if (!isCurrent()) return false;
      // The next action opens another one.
      window.page.on("gone", () => window?.destroy());
      void this.#render();
      return true;
    } catch (error) {
      if (isCurrent()) this.#window = undefined;
      window?.destroy();
      this.#log.warn("Failed to show the Computer Use control", { error });
      return false;
    }
  }

  /** Shows the window with its first picture, and leaves the keyboard where it is. */
  async #render(): Promise<void> {
    const window = this.#window;
    if (!window || window.isClosed() || !this.#activity) return;
    const { phase } = this.#activity;
    const state = { phase, previewUrl: this.#previewUrl, stopInFlight: this.#stopInFlight };
    try {
      const hasPicture = (await window.page.run(updateScript(state))) === true;
      const isCurrent = this.#window === window && !window.isClosed();
      if (hasPicture && isCurrent && !window.isVisible()) window.showWithoutFocus();
    } catch {
      // The page is still loading, or a newer picture came meanwhile: another drawing follows.
    }
  }

  #windowOptions(): WindowOptions {
    const { workArea } = this.#platform.displays.primary();
    const x = workArea.x + workArea.width - WIDTH - MARGIN;
    return {
      bounds: { x, y: workArea.y + MARGIN, width: WIDTH, height: HEIGHT },
      pageArguments: [],
      kind: "panel",
      frame: "none",
      transparent: true,
      shadow: false,
      roundedCorners: false,
      resizable: false,
      movable: true,
      fullScreenable: false,
      acceptsFirstClick: true,
      look: { level: "above-everything", onEveryWorkspace: true, focusable: true, hiddenFromCapture: true },
    };
  }
}

/** Settles when the page is there, also when its window closes before: nobody waits for it any more. */
function load(window: NativeWindow, clock: HostClock): Promise<void> {
  const { page } = window;
  return new Promise((resolve, reject) => {
    const fail = (reason: string) => reject(new Error(reason));
    const cancelLimit = clock.after(LOAD_LIMIT_MS, () => fail("The page doesn't load"));
    const end = () => {
      cancelLimit();
      resolve();
    };
    page.on("did-load", end);
    window.on("closed", end);
    page.on("load-failed", ({ description }) => fail(description));
    page.on("gone", ({ reason }) => fail(reason));
    page.load(CONTROL_PAGE);
  });
}
