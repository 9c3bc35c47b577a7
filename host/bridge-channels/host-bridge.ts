import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { NativeWindow, PageMessage as PageText, Windows } from "@/host/platform/window";
import type { Payload } from "@/shared/bridge/bridge";
import {
  type HostMessage,
  type HostMessages,
  type PageMessage,
  type PageMessages,
  QUIET_CHANNELS,
  type Request,
  type Requests,
} from "@/shared/bridge/channels";
import { decodeMessage, encodeMessage, type HostToPage, type PageToHost } from "@/shared/bridge/wire";
import type { HeldBytes } from "./held-bytes";
import { WindowReadiness } from "./window-readiness";

/** The windows that show the client's main page: the primary main window and the tab windows beside it. */
export interface AppWindows {
  all(): readonly NativeWindow[];
  primary(): NativeWindow | undefined;
  /** Resolves when the primary window is on the screen and its page has booted. */
  showPrimary(): Promise<void>;
}

/** Always the main frame of a window that shows one of the client's own pages. */
export interface Sender {
  readonly window: NativeWindow;
  readonly kind: "primary" | "popout" | "secondary";
}

type Answer<C extends Request> = Requests[C]["answer"];
type Handler = (payload: never, sender: Sender) => unknown;

/** The host's side of the bridge: who answers and hears pages, and the ways in which the host reaches them. */
export class HostBridge {
  readonly #windows: Windows;
  readonly #appWindows: AppWindows;
  readonly #log: Log;
  readonly #heldBytes: HeldBytes | undefined;
  readonly #readiness = new WindowReadiness();
  readonly #handlers = new Map<string, Handler>();
  readonly #listeners = new Map<string, Set<Handler>>();

  /** Without a place to hold large bytes, they travel in the answers. */
  constructor(windows: Windows, appWindows: AppWindows, log: Log, heldBytes?: HeldBytes) {
    this.#heldBytes = heldBytes;
    this.#windows = windows;
    this.#appWindows = appWindows;
    this.#log = log;
    for (const window of windows.all()) this.#connect(window);
    windows.on("created", (window) => this.#connect(window));
  }

  /** Answers a request. Each channel has one handler. */
  handle<C extends Request>(
    channel: C,
    handler: (payload: Requests[C]["payload"], sender: Sender) => Answer<C> | Promise<Answer<C>>,
  ): void {
    if (this.#handlers.has(channel)) throw new Error(`"${channel}" has a handler already`);
    this.#handlers.set(channel, handler);
  }

  /** Hears a one-way message of pages. */
  listen<C extends PageMessage>(
    channel: C,
    listener: (payload: PageMessages[C], sender: Sender) => void | Promise<void>,
  ): Unsubscribe {
    const entry: Handler = (payload, sender) => listener(payload, sender);
    const others = this.#listeners.get(channel) ?? new Set();
    this.#listeners.set(channel, others.add(entry));
    return () => void others.delete(entry);
  }

  sendToWindow<C extends HostMessage>(
    window: NativeWindow,
    channel: C,
    ...[payload]: Payload<HostMessages[C]>
  ): void {
    this.#post(window, { kind: "message", channel, payload });
  }

  /** Waits until the app window's page can act on the message; it waits again after a reload. */
  sendToWindowWhenReady<C extends HostMessage>(
    window: NativeWindow,
    channel: C,
    ...payload: Payload<HostMessages[C]>
  ): void {
    this.#readiness.whenReady(window, channel, () => this.sendToWindow(window, channel, ...payload));
  }

  sendToAllAppWindows<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void {
    for (const window of this.#appWindows.all()) this.sendToWindow(window, channel, ...payload);
  }

  /** Leaves the window as it is, hidden or not. */
  sendToPrimaryWindow<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void {
    const window = this.#appWindows.primary();
    if (window) this.sendToWindow(window, channel, ...payload);
  }

  async showPrimaryWindowAndSend<C extends HostMessage>(
    channel: C,
    ...payload: Payload<HostMessages[C]>
  ): Promise<void> {
    await this.#appWindows.showPrimary();
    this.sendToPrimaryWindow(channel, ...payload);
  }

  #connect(window: NativeWindow): void {
    window.page.on("message", (text) => this.#receive(window, text));
    this.#readiness.watch(window);
  }

  #receive(window: NativeWindow, { text, isMainFrame, address }: PageText): void {
    // Frames hold other people's content, and a window may have been led away from the client's pages.
    if (!isMainFrame || !this.#isOwnPage(address)) {
      this.#log.warn("Rejected a bridge message from a foreign page", { windowId: window.id, isMainFrame });
      return;
    }
    const message = decodeMessage<PageToHost>(text);
    const sender: Sender = { window, kind: this.#kindOf(window) };
    if (message.kind === "request") void this.#answer(message, sender);
    else this.#hear(message.channel, message.payload, sender);
  }

  async #answer({ id, channel, payload }: PageToHost & { kind: "request" }, sender: Sender): Promise<void> {
    try {
      const handler = this.#handlers.get(channel);
      if (!handler) throw new Error(`No handler for "${channel}"`);
      const answer = await handler(payload as never, sender);
      const content = this.#heldBytes?.takeFrom(answer) ?? { payload: answer };
      this.#post(sender.window, { kind: "answer", id, ...content });
    } catch (error) {
      const { name, message } = error instanceof Error ? error : new Error(String(error));
      this.#post(sender.window, { kind: "failure", id, name, message });
    }
  }

  #hear(channel: string, payload: unknown, sender: Sender): void {
    this.#readiness.hear(channel, sender.window);
    const listeners = this.#listeners.get(channel);
    if (!listeners?.size && !QUIET_CHANNELS.has(channel)) this.#log.debug(`Nobody listens to "${channel}"`);
    for (const listener of [...(listeners ?? [])]) {
      // Called at once, so that messages keep their order; a failure must not keep the others from hearing.
      new Promise((resolve) => resolve(listener(payload as never, sender))).catch((error) =>
        this.#log.error(`Listener of "${channel}" failed`, error),
      );
    }
  }

  #post(window: NativeWindow, message: HostToPage): void {
    if (!window.isClosed()) window.page.post(encodeMessage(message));
  }

  #isOwnPage(address: string): boolean {
    return URL.canParse(address) && new URL(address).origin === this.#windows.pageOrigin;
  }

  #kindOf(window: NativeWindow): Sender["kind"] {
    if (window === this.#appWindows.primary()) return "primary";
    return this.#appWindows.all().includes(window) ? "popout" : "secondary";
  }
}
