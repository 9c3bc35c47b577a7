/*
 * Queues messages for a window until its page has given the sign that they need, then sends them
 * in the order in which they came. A window must be watched first: for an unknown one, whenReady
 * drops the message. Loading another document or losing the page forgets the signs but keeps the
 * queue.
 */
import type { NativeWindow } from "@/host/platform/window";
import type { HostMessage, PageMessage } from "@/shared/bridge/channels";

/** A page that has booted may still have no tab bar: that one reports its state when it stands. */
const SIGNS = ["app-did-boot", "tab-window:state-changed"] as const satisfies readonly PageMessage[];
type Sign = (typeof SIGNS)[number];

interface WindowState {
  readonly seen: Set<Sign>;
  waiting: { sign: Sign; send: () => void }[];
}

/** Holds messages back until a window's page can act on them. */
export class WindowReadiness {
  /**
   * Weak, so that a window that is no longer used takes its state with it.
   */
  readonly #states = new WeakMap<NativeWindow, WindowState>();

  watch(window: NativeWindow): void {
    const state: WindowState = { seen: new Set(), waiting: [] };
    this.#states.set(window, state);
    window.page.on("did-navigate", ({ isMainFrame, isSameDocument }) => {
      // Navigation within the same document leaves the page's scripts running, so its signs still
      // hold.
      if (isMainFrame && !isSameDocument) state.seen.clear();
    });
    window.page.on("gone", () => state.seen.clear());
  }

  whenReady(window: NativeWindow, channel: HostMessage, send: () => void): void {
    // A channel that starts with "tab-" waits for the tab bar's report, others for the boot.
    const sign = channel.startsWith("tab-") ? "tab-window:state-changed" : "app-did-boot";
    const state = this.#states.get(window);
    if (state?.seen.has(sign)) send();
    else state?.waiting.push({ sign, send });
  }

  hear(channel: string, window: NativeWindow): void {
    const sign = SIGNS.find((known) => known === channel);
    const state = this.#states.get(window);
    if (!sign || !state) return;
    state.seen.add(sign);
    const ready = state.waiting.filter((message) => message.sign === sign);
    // Emptied before sending, so that a message queued during a send isn't lost.
    state.waiting = state.waiting.filter((message) => message.sign !== sign);
    for (const { send } of ready) send();
  }
}
