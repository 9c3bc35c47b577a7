/*
 * Turns the lists of programs that a native module reports into changes of the meeting
 * applications that hold the microphone. Each list is looked up in the registry, and what is known
 * goes to reportChanges, which drops lists that change nothing. On another system, or without the
 * module, it hands back a monitor that does nothing.
 */
import type { MicrophoneActivity } from "@/host/platform/platform";
import { reportChanges } from "./mic-activity";
import type { MicrophoneMonitor, MonitorOptions } from "./microphone-monitor";

/**
 * Must be lower case, as it is compared with lowered names.
 */
const OWN_PROGRAM = "korvel.exe";

/** On Windows a module of the client's own tells which programs use the microphone. */
export function startWindowsMicrophoneMonitor({
  platform,
  log,
  apps,
  onChange,
}: MonitorOptions): MicrophoneMonitor {
  if (platform.system.name !== "windows") {
    log.info("Skipping Windows microphone activity monitor on non-Windows platform");
    return { stop() {} };
  }
  let activity: MicrophoneActivity;
  try {
    activity = platform.loadNativeModule("zuzoruve_mic_activity");
  } catch (error) {
    log.error(
      "Windows microphone activity native bindings are unavailable; meeting detection monitor is disabled",
      error,
    );
    return { stop() {} };
  }

  const report = reportChanges(log, onChange);
  /** Those that nobody needs to hear of again. */
  const unknown = new Set([OWN_PROGRAM]);
  activity.startMonitoring((processIds) => {
    report(
      processIds.flatMap((processId) => {
        const app = apps.getProcessInfo(processId);
        if (!app) warnOnce(processId);
        // An empty array makes flatMap leave the unknown program out.
        return app ?? [];
      }),
    );
  });
  return { stop: () => activity.stopMonitoring() };

  function warnOnce(processId: string): void {
    const id = processId.toLowerCase();
    // C:\Tools\Korvel.exe gives korvel.exe, so the client is known in whatever folder it lies.
    const program = id.split(/[\\/]/).at(-1);
    if (unknown.has(id) || program === OWN_PROGRAM) return;
    unknown.add(id);
    log.warn("Process info not found for Windows process identifier", { processId });
  }
}
