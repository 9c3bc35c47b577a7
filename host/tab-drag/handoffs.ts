/*
 * Remembers which window shows a tab dragged from another, and tells that window when the tab
 * comes, moves, leaves or is dropped. A handoff begins with start and ends with cancel or commit,
 * which both take the entry out of the shared map, so a second ending finds nothing.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Unsubscribe } from "@/host/platform/events";
import type { NativeWindow, Point } from "@/host/platform/window";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import { localXOf } from "./tab-bar-at";

interface Handoff {
  readonly target: NativeWindow;
  readonly stopWatching: Unsubscribe;
}

/** Dragged tabs that another window shows among its own until they are dropped there, at most one for each source. */
export class Handoffs {
  readonly #bridge: HostBridge;
  readonly #bySource = new Map<NativeWindow, Handoff>();

  constructor(bridge: HostBridge) {
    this.#bridge = bridge;
  }

  targetOf(source: NativeWindow): NativeWindow | undefined {
    const target = this.#bySource.get(source)?.target;
    // A closed target counts as none, though its entry stays until the handoff is ended or
    // replaced.
    return target?.isClosed() ? undefined : target;
  }

  start(source: NativeWindow, target: NativeWindow, tab: Tab, point: Point): void {
    // Clears the preview in an earlier target, so that one source's tab doesn't show in two
    // windows.
    this.cancel(source);
    const stopWatching = source.on("closed", () => this.cancel(source));
    this.#bySource.set(source, { target, stopWatching });
    const localX = localXOf(target, point);
    this.#bridge.sendToWindow(target, "tab-drag:insert", { tab, localX, withHandoff: true, isPreview: true });
  }

  move(source: NativeWindow, point: Point): void {
    const target = this.targetOf(source);
    if (target)
      this.#bridge.sendToWindow(target, "tab-drag:handoff-move", { localX: localXOf(target, point) });
  }

  /** The tab stays with its source. */
  cancel(source: NativeWindow): void {
    const target = this.#take(source);
    if (target) this.#bridge.sendToWindow(target, "tab-drag:preview-clear");
  }

  /** The tab was dropped. False when no window holds it. */
  commit(source: NativeWindow): boolean {
    // Taken before the check, so the entry and its listener go even if the target has closed.
    const target = this.#take(source);
    if (!target || target.isClosed()) return false;
    this.#bridge.sendToWindow(target, "tab-drag:handoff-end");
    target.focus();
    return true;
  }

  #take(source: NativeWindow): NativeWindow | undefined {
    const handoff = this.#bySource.get(source);
    this.#bySource.delete(source);
    handoff?.stopWatching();
    return handoff?.target;
  }
}
