import type { NativeWindow } from "@/host/platform/window";
import type { HostBridge } from "./host-bridge";

export interface DesktopNotification {
  readonly title: string;
  readonly body?: string;
  /** Where a click leads. */
  readonly route?: string;
  /** The chat that it is about. */
  readonly chatId?: string;
}

/** Tells the user of what happened while they looked elsewhere. */
export class DesktopNotifications {
  readonly #chats = new WeakMap<NativeWindow, string | null>();
  readonly #focusedWindow: () => NativeWindow | undefined;
  readonly #present: (notification: DesktopNotification) => void;
  #isEnabled = false;

  constructor(
    bridge: HostBridge,
    focusedWindow: () => NativeWindow | undefined,
    present: (notification: DesktopNotification) => void,
  ) {
    this.#focusedWindow = focusedWindow;
    this.#present = present;
    bridge.listen("desktop-notification:chat-on-screen", ({ chatId }, { window }) => {
      this.#chats.set(window, chatId);
    });
  }

  setEnabled(enabled: boolean): void {
    this.#isEnabled = enabled;
  }

  show(notification: DesktopNotification): void {
    if (this.#isEnabled && !this.#isBeingRead(notification.chatId)) this.#present(notification);
  }

  #isBeingRead(chatId: string | undefined): boolean {
    const window = this.#focusedWindow();
    return chatId !== undefined && window !== undefined && this.#chats.get(window) === chatId;
  }
}
