import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, Point } from "@/host/platform/window";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import type { Handoffs } from "./handoffs";
import { tabBarAt, tabBarEnd } from "./tab-bar-at";

/** Room for the frame that some systems draw above a window's page. */
const CLEARANCE = 24;
/** As often as the fastest usual displays draw. */
const FOLLOW_INTERVAL_MS = 8;

interface WindowDrag {
  /** Where the window stood. */
  readonly start: Point;
  /** From the window's corner to the pointer. */
  readonly grabOffset: Point;
  readonly stop: Unsubscribe;
  /** The window whose tabs the pointer is over, once the dragged one was asked for its tab. */
  asked: NativeWindow | undefined;
}

export interface WindowDragsOptions {
  readonly platform: Pick<Platform, "clock" | "displays">;
  readonly bridge: HostBridge;
  readonly appWindows: AppWindowRegistry;
  readonly handoffs: Handoffs;
  /** The window's only tab stands in another one now. It was dragged there from `start`. */
  readonly onMerged: (window: NativeWindow, start: Point) => void;
}

/** Windows that the user drags by their only tab, over the tabs of another window if they like. */
export class WindowDrags {
  readonly #options: WindowDragsOptions;
  readonly #drags = new Map<NativeWindow, WindowDrag>();
  /** Dropped over another window's tabs before they could say which tab they hold. */
  readonly #dropped = new Map<NativeWindow, { readonly target: NativeWindow; readonly start: Point }>();

  constructor(options: WindowDragsOptions) {
    this.#options = options;
  }

  begin(window: NativeWindow): void {
    const { platform, appWindows } = this.#options;
    if (!appWindows.recordOf(window)) return;
    this.end(window, false);
    this.#dropped.delete(window);
    const pointer = platform.displays.pointer();
    const { x, y } = window.bounds();
    this.#drags.set(window, {
      start: { x, y },
      grabOffset: { x: pointer.x - x, y: pointer.y - y },
      stop: platform.clock.every(FOLLOW_INTERVAL_MS, () => this.followTabDragWindow(window)),
      asked: undefined,
    });
  }

  /** One step of the drag. */
  followTabDragWindow(window: NativeWindow): void {
    const drag = this.#drags.get(window);
    if (!drag) return;
    if (window.isClosed()) {
      this.end(window, false);
      return;
    }
    const { platform, bridge, appWindows, handoffs } = this.#options;
    const pointer = platform.displays.pointer();
    const target = tabBarAt(pointer, appWindows, window);
    if (handoffs.targetOf(window)) {
      if (handoffs.targetOf(window) === target) {
        handoffs.move(window, pointer);
        return;
      }
      handoffs.cancel(window);
    }
    moveTo(window, { x: pointer.x - drag.grabOffset.x, y: pointer.y - drag.grabOffset.y });
    if (target && target !== drag.asked) {
      bridge.sendToWindow(window, "tab-drag:request-merge", { screenX: pointer.x, screenY: pointer.y });
    }
    drag.asked = target;
  }

  /** The dragged window has told its only tab, which the window under the pointer may show now. */
  merge(window: NativeWindow, tab: Tab): void {
    const { platform, bridge, handoffs, onMerged } = this.#options;
    const dropped = this.#dropped.get(window);
    this.#dropped.delete(window);
    if (dropped && !dropped.target.isClosed()) {
      bridge.sendToWindow(dropped.target, "tab-window:adopt-tab", { tab });
      dropped.target.focus();
      onMerged(window, dropped.start);
      return;
    }
    const target = this.#drags.get(window)?.asked;
    if (!target || target.isClosed()) return;
    handoffs.start(window, target, tab, platform.displays.pointer());
    // Out of the way, so that the tab can be seen among the others.
    moveTo(window, { x: window.bounds().x, y: tabBarEnd(target) + CLEARANCE });
  }

  end(window: NativeWindow, commit: boolean): void {
    const drag = this.#drags.get(window);
    if (!drag) return;
    const { handoffs, onMerged } = this.#options;
    // The pointer may have gone on since the last step.
    if (commit) this.followTabDragWindow(window);
    drag.stop();
    this.#drags.delete(window);
    if (!commit) handoffs.cancel(window);
    else if (handoffs.commit(window)) onMerged(window, drag.start);
    else if (drag.asked) this.#dropped.set(window, { target: drag.asked, start: drag.start });
  }
}

function moveTo(window: NativeWindow, { x, y }: Point): void {
  const place = { x: Math.round(x), y: Math.round(y) };
  const { x: left, y: top } = window.bounds();
  if (place.x !== left || place.y !== top) window.setBounds(place);
}
