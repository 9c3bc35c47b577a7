import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { HostParts } from "./host-parts";

/** What pages ask of recordings and of the control of the desktop. */
export function registerPartChannels(bridge: HostBridge, parts: HostParts): void {
  const { transcriptionManager, computerUseService } = parts;
  bridge.handle("get-ongoing-recording", () => transcriptionManager.ongoingRecording);
  bridge.listen("stop-transcription", (options) => transcriptionManager.stopTranscription(options));
  bridge.handle("computer-use:get-activity", () => computerUseService.activity);
  bridge.handle("computer-use:stop", async () => {
    await computerUseService.stop();
    return undefined;
  });
}
