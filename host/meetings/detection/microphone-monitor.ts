import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import { startMacMicrophoneMonitor } from "./mac-microphone-monitor";
import type { MeetingAppRegistry } from "./meeting-apps";
import type { MicActivityChange } from "./mic-activity";
import { startWindowsMicrophoneMonitor } from "./windows-microphone-monitor";

/** Programs let go of the microphone and take it again while a call begins. */
const SETTLE_MS = 1000;

export interface MonitorOptions {
  readonly platform: Pick<Platform, "system" | "clock" | "programs" | "loadNativeModule">;
  readonly log: Log;
  readonly apps: MeetingAppRegistry;
  readonly onChange: (change: MicActivityChange) => void;
}

export interface MicrophoneMonitor {
  stop(): void;
}

/** Tells which meeting applications hold the microphone: at once, and again when it has stayed so for a moment. */
export function startMicrophoneMonitor({
  onSettled,
  ...options
}: MonitorOptions & { readonly onSettled: (change: MicActivityChange) => void }): MicrophoneMonitor {
  const { platform } = options;
  let cancelSettling: Unsubscribe = () => {};
  const start = platform.system.name === "macos" ? startMacMicrophoneMonitor : startWindowsMicrophoneMonitor;
  const monitor = start({
    ...options,
    onChange(change) {
      options.onChange(change);
      cancelSettling();
      cancelSettling = platform.clock.after(SETTLE_MS, () => onSettled(change));
    },
  });
  return {
    stop() {
      cancelSettling();
      monitor.stop();
    },
  };
}
