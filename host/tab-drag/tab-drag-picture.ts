import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, Rectangle } from "@/host/platform/window";
import type { DraggedTabPicture } from "@/shared/bridge/payloads/tabs";
import { drawInPage } from "./drawn-picture";
import { floatOverWindows } from "./floating-picture";

/** The drag is over, or far away, by the time that a later picture comes. */
const CAPTURE_LIMIT_MS = 1000;

export interface ShownPicture {
  setVisible(isVisible: boolean): void;
  remove(): void;
}

/** A tab's picture, with its size and where the pointer holds it. */
export interface Picture {
  readonly png: Uint8Array;
  readonly width: number;
  readonly height: number;
  readonly radius: number;
  readonly grabOffsetX: number;
  readonly grabOffsetY: number;
}

/** The picture of a dragged tab, which follows the pointer. No page draws the tab during a drag. */
export class TabDragPicture {
  readonly #platform: Platform;
  readonly #log: Log;
  #shown: ShownPicture | undefined;
  #isVisible = true;
  /** Counts the drags, so that a late capture can't show an older tab. */
  #generation = 0;

  constructor(platform: Platform, log: Log) {
    this.#platform = platform;
    this.#log = log;
  }

  async showTabDragPreview(window: NativeWindow, { rect, ...grabOffset }: DraggedTabPicture): Promise<void> {
    if (this.#shown) return;
    this.#generation += 1;
    const generation = this.#generation;
    if (!this.#platform.windows.canFloat) {
      this.#shown = drawInPage(window, this.#platform.displays.pointer(), grabOffset);
      return;
    }
    const zoom = window.page.zoomFactor();
    const area = {
      x: Math.round(rect.x * zoom),
      y: Math.round(rect.y * zoom),
      width: Math.round(rect.width * zoom),
      height: Math.round(rect.height * zoom),
    };
    const png = await this.#capture(window, area);
    if (!png || generation !== this.#generation || this.#shown) return;
    this.#shown = floatOverWindows(this.#platform, {
      png,
      width: area.width,
      height: area.height,
      radius: rect.radius * zoom,
      grabOffsetX: grabOffset.grabOffsetX * zoom,
      grabOffsetY: grabOffset.grabOffsetY * zoom,
    });
    if (!this.#isVisible) this.#shown.setVisible(false);
  }

  /** Out of sight while another window shows the tab itself. */
  setVisible(isVisible: boolean): void {
    this.#isVisible = isVisible;
    this.#shown?.setVisible(isVisible);
  }

  dismiss(): void {
    this.#generation += 1;
    this.#isVisible = true;
    this.#shown?.remove();
    this.#shown = undefined;
  }

  async #capture({ page }: NativeWindow, area: Rectangle): Promise<Uint8Array | undefined> {
    let cancelLimit: Unsubscribe = () => {};
    const limit = new Promise<undefined>((resolve) => {
      cancelLimit = this.#platform.clock.after(CAPTURE_LIMIT_MS, () => resolve(undefined));
    });
    try {
      return await Promise.race([page.capture(area), limit]);
    } catch (error) {
      this.#log.warn("Tab drag capture failed", { error });
      return undefined;
    } finally {
      cancelLimit();
    }
  }
}
