import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { NotificationWindow } from "./notification-window";

export interface NotificationWindowChannelsOptions {
  readonly bridge: HostBridge;
  readonly window: NotificationWindow;
  /** A recording is about to be asked for: nothing else should offer or start one now. */
  readonly markRecordingStartRequested: () => void;
}

/** What the page of the cards asks for. */
export function registerNotificationWindowChannels({
  bridge,
  window,
  markRecordingStartRequested,
}: NotificationWindowChannelsOptions): void {
  bridge.handle("notification-window:get-data", () => window.getStackData()[0] ?? null);
  bridge.handle("notification-window:get-stack-data", () => window.getStackData());
  bridge.listen("notification-window:open", (payload) => window.show(payload));
  bridge.listen("notification-window:close", (_payload, { kind }) => {
    // The cards' own page closes a window that it sees empty. The next card may be on its way to it.
    const isOutdated = kind === "secondary" && window.getStackData().length > 0;
    if (!isOutdated) window.closeByUser();
  });
  bridge.listen("notification-window:dismiss-notification", ({ uuid }) => window.dismissByUser(uuid));
  bridge.listen("notification-window:set-join-shortcut-available", ({ uuid, available }) =>
    window.setJoinShortcutAvailable(uuid, available),
  );
  bridge.listen("notification-window:record-clicked", (start) => {
    markRecordingStartRequested();
    return bridge.showPrimaryWindowAndSend("start-recording-from-notification", start);
  });
  bridge.listen("notification-window:navigate", ({ href }) => window.navigate(href));
  bridge.listen("notification-window:open-event-settings", (event) =>
    bridge.showPrimaryWindowAndSend("open-meetings-event-settings", event),
  );
  bridge.listen("notification-window:start-drag", ({ mouseX, mouseY }) => window.startDrag(mouseX, mouseY));
  bridge.listen("notification-window:drag-move", ({ mouseX, mouseY }) => window.dragMove(mouseX, mouseY));
  bridge.listen("notification-window:drag-end", () => window.endDrag());
  bridge.listen("notification-window:set-height", ({ height }) => window.setHeight(height));
  bridge.listen("page-zoom-changed", () => window.fitPage());
  bridge.listen("notification-window:set-ignore-mouse-events", ({ ignore }) =>
    window.setIgnoreMouseEvents(ignore),
  );
}
