/*
 * Carries a dragged tab from one window into another. While the drag lasts, `preview` looks up
 * whose tab bar lies under the pointer and keeps the source window's handoff in step with it.
 * `drop` commits that handoff or, where there is none to commit, sends the tab to the target
 * directly. Windows dragged by their only tab go through `WindowDrags`, which works on the same
 * handoffs and calls back here after a merge, so that the emptied window can be closed or hidden.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, Point } from "@/host/platform/window";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { PopoutWindows } from "@/host/windows/popouts/popout-windows";
import type { DraggedTab, GrabOffset, Tab } from "@/shared/bridge/payloads/tabs";
import { Handoffs } from "./handoffs";
import { localXOf, tabBarAt } from "./tab-bar-at";
import { TabDragPicture } from "./tab-drag-picture";
import { WindowDrags } from "./window-drags";

/** From a window's corner to its first tab. macOS has its window buttons there. */
const FIRST_TAB = { macos: { x: 94, y: 6 }, windows: { x: 46, y: 6 }, linux: { x: 46, y: 6 } };

export interface TabDragsOptions {
  readonly platform: Platform;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly appWindows: AppWindowRegistry;
  readonly popoutWindows: Pick<PopoutWindows, "openWindowForTab" | "closeMergedWindow">;
  readonly mainWindow: { hide(options: { reason: string }): void };
}

/** Takes tabs from one window to another, or into a window of their own. */
export class TabDrags {
  readonly picture: TabDragPicture;
  readonly windows: WindowDrags;
  readonly #options: TabDragsOptions;
  readonly #handoffs: Handoffs;

  constructor(options: TabDragsOptions) {
    this.#options = options;
    // Shared with `WindowDrags` below, so that both kinds of drag look up and end their handoffs
    // in one place.
    this.#handoffs = new Handoffs(options.bridge);
    this.picture = new TabDragPicture(options.platform, options.log);
    this.windows = new WindowDrags({
      ...options,
      handoffs: this.#handoffs,
      onMerged: (window, start) => this.#leaveMerged(window, start),
    });
  }

  /** Lets the window under the pointer show the tab among its own. */
  preview(source: NativeWindow, { tab, screenX, screenY }: DraggedTab): { hasTarget: boolean } {
    const point = { x: screenX, y: screenY };
    const target = this.#targetAt(point, source);
    const current = this.#handoffs.targetOf(source);
    // The old handoff ends before another one starts below, so a pointer that goes straight from
    // one tab bar to the next leaves no preview behind. While the target stays the same, nothing
    // is cancelled and the handoff only moves.
    if (current !== target) this.#handoffs.cancel(source);
    if (target && current === target) this.#handoffs.move(source, point);
    else if (target) this.#handoffs.start(source, target, tab, point);
    // The picture follows the pointer only where no window shows the tab itself. It is switched
    // when the target changes, not on each pointer move.
    if (current !== target) this.picture.setVisible(!target);
    return { hasTarget: target !== undefined };
  }

  drop(source: NativeWindow, { tab, screenX, screenY }: DraggedTab): { outcome: "transferred" | "none" } {
    this.picture.dismiss();
    // A committed handoff has already brought the tab over. Going on from here would insert it a
    // second time.
    if (this.#handoffs.commit(source)) return { outcome: "transferred" };
    const point = { x: screenX, y: screenY };
    const target = this.#targetAt(point, source);
    if (!target) return { outcome: "none" };
    const localX = localXOf(target, point);
    const insertion = { tab, localX, withHandoff: false, isPreview: false };
    this.#options.bridge.sendToWindow(target, "tab-drag:insert", insertion);
    target.focus();
    return { outcome: "transferred" };
  }

  /** The new window's tab lies under the pointer as it did in the old one. */
  openWindowForTab(
    source: NativeWindow,
    { tab, windowId, grabOffsetX, grabOffsetY }: { tab: Tab; windowId: string } & GrabOffset,
  ): { reused: boolean } {
    const { platform, popoutWindows } = this.#options;
    const { x, y } = platform.displays.pointer();
    const firstTab = FIRST_TAB[platform.system.name];
    const zoom = source.page.zoomFactor();
    // Page lengths are scaled by the zoom to become screen lengths. On macOS with the pointer at x
    // 500, a grab offset of 20 and a zoom of 1.5, the window starts at 500 - (20 + 94) * 1.5 =
    // 329.
    return popoutWindows.openWindowForTab(tab, windowId, {
      x: Math.round(x - (grabOffsetX + firstTab.x) * zoom),
      y: Math.round(y - (grabOffsetY + firstTab.y) * zoom),
    });
  }

  #targetAt(point: Point, source: NativeWindow): NativeWindow | undefined {
    const target = tabBarAt(point, this.#options.appWindows);
    // The source's own tab bar counts as no target, so a window never hands a tab to itself.
    return target === source ? undefined : target;
  }

  #leaveMerged(window: NativeWindow, start: Point): void {
    const { appWindows, bridge, mainWindow, popoutWindows } = this.#options;
    if (window !== appWindows.primary()) {
      popoutWindows.closeMergedWindow(window);
      return;
    }
    // It is always there; a fresh tab waits for its return to where the drag began.
    bridge.sendToWindow(window, "tab-drag:window-merged");
    // Hidden before it is moved, so that nobody sees it jump back.
    mainWindow.hide({ reason: "tab-merged" });
    window.setBounds(start);
  }
}
