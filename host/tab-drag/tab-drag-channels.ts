/*
 * Connects the bridge's tab channels to TabDrags and its picture and windows parts. Channels under
 * handle give the page an answer, those under listen only take a message in. The window passed on
 * is the sender's own, supplied by the bridge.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { TabDrags } from "./tab-drags";

/** What the pages' tab bars ask and tell while a tab is dragged. */
export function registerTabDragChannels(bridge: HostBridge, drags: TabDrags): void {
  const { picture, windows } = drags;
  // Secondary windows are told that there is no target, without TabDrags being asked.
  bridge.handle("tab-drag:preview", (dragged, { window, kind }) =>
    kind === "secondary" ? { hasTarget: false } : drags.preview(window, dragged),
  );
  bridge.handle("tab-drag:drop", (dragged, { window, kind }) =>
    kind === "secondary" ? { outcome: "none" } : drags.drop(window, dragged),
  );
  bridge.handle("tab-window:open-window-for-tab", (opening, { window }) =>
    drags.openWindowForTab(window, opening),
  );
  bridge.handle("tab-drag:ghost-show", async (shown, { window }) => {
    await picture.showTabDragPreview(window, shown);
    return undefined;
  });
  // Doesn't look at the sender: a dismissal from any page removes the one shared picture.
  bridge.listen("tab-drag:ghost-dismiss", () => picture.dismiss());
  bridge.listen("tab-drag:begin-window", (_payload, { window }) => windows.begin(window));
  bridge.listen("tab-drag:end-window", ({ commit }, { window }) => windows.end(window, commit));
  bridge.handle("tab-drag:merge-window", ({ tab }, { window }) => {
    windows.merge(window, tab);
    return undefined;
  });
}
