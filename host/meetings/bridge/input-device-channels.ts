/*
 * Answers pages that ask for the default microphone and tells the app windows when it changes.
 * Both ways ask `sound` anew, so no copy here can go stale.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { SystemSound } from "@/host/platform/sound-capture";

/** Pages name the microphone that recordings hear. */
export function registerInputDeviceChannels(bridge: HostBridge, sound: SystemSound): void {
  bridge.handle("get-default-input-device", () => sound.defaultInput());
  sound.on("input-changed", () =>
    bridge.sendToAllAppWindows("default-input-device-changed", sound.defaultInput()),
  );
}
