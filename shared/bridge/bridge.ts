import type { HostMessage, HostMessages, PageMessage, PageMessages, Request, Requests } from "./channels";

export const WINDOW_TYPES = ["main-app", "notification", "transcription", "global-ask"] as const;
export type WindowType = (typeof WINDOW_TYPES)[number];

/** A channel without payload is called by its name alone. */
export type Payload<T> = [T] extends [undefined] ? [] : undefined extends T ? [payload?: T] : [payload: T];

export interface PageLogger {
  info(message: string, metadata?: Record<string, unknown>): void;
  warn(message: string, metadata?: Record<string, unknown>): void;
  error(message: string, metadata?: Record<string, unknown>): void;
  debug(message: string, metadata?: Record<string, unknown>): void;
}

/** A page's only way to the host. */
export interface AppBridge {
  readonly windowType: WindowType;
  /** The host's name for this window, the same after a reload; null in secondary windows and browsers. */
  readonly clientSessionId: string | null;
  /** Which popout tab window this is; null in every other window. */
  readonly popoutWindowId: string | null;
  /** The address of the service that the host works with; null in a browser. */
  readonly serviceUrl: string | null;
  /** The version that is installed; null in a browser. */
  readonly clientVersion: string | null;
  readonly logger: PageLogger;
  /** Returns the function that ends the subscription. */
  on<C extends HostMessage>(channel: C, callback: (payload: HostMessages[C]) => void): () => void;
  once<C extends HostMessage>(channel: C, callback: (payload: HostMessages[C]) => void): void;
  removeAllListeners(channel: HostMessage): void;
  /** No value means that this client has no such function, as in a browser. */
  invoke<C extends Request>(
    channel: C,
    ...payload: Payload<Requests[C]["payload"]>
  ): Promise<Requests[C]["answer"] | undefined>;
  /** False when there is no host to hear it. */
  send<C extends PageMessage>(channel: C, ...payload: Payload<PageMessages[C]>): boolean;
}

declare global {
  /** Set by the bridge script in the desktop client's windows. */
  var appBridge: AppBridge | undefined;
}
