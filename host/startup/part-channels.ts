import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { HostParts } from "./host-parts";

/** What pages ask of recordings, of the control of the desktop and of updates. */
export function registerPartChannels(bridge: HostBridge, parts: HostParts): void {
  const { transcriptionManager, computerUseService, updateManager } = parts;
  bridge.handle("get-ongoing-recording", () => transcriptionManager.ongoingRecording);
  bridge.listen("stop-transcription", (options) => transcriptionManager.stopTranscription(options));
  bridge.handle("computer-use:get-activity", () => computerUseService.activity);
  bridge.handle("computer-use:stop", async () => {
    await computerUseService.stop();
    return undefined;
  });
  bridge.listen("check-for-updates", () => updateManager.userFacingUpdatesCheck());
  bridge.listen("install-update", () => updateManager.installDownloadedUpdate());
  bridge.listen("force-install-update", () => updateManager.forceUpgrade());
}
