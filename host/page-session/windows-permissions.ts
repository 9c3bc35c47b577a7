import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";

/** By the web's own names. */
const GRANTED = new Set(["media", "display-capture", "clipboard-read", "clipboard-sanitized-write"]);

/** On Windows the host decides what pages may use; other systems ask the user themselves. */
export function setUpWindowsMediaPermissions({ system, permissions }: Platform, log: Log): void {
  if (system.name !== "windows") return;
  const refused = new Set<string>();
  permissions.decidePagePermissions((permission, occasion) => {
    if (GRANTED.has(permission)) return true;
    if (!refused.has(permission)) log.warn(`Unhandled Windows permission ${occasion}: ${permission}`);
    refused.add(permission);
    return false;
  });
  permissions.decideScreenCapture(([video]) => {
    // The first screen stands for the whole system, whose sound is what pages want to record.
    if (video) return { video, systemAudio: true };
    log.error("Could not configure Windows loopback capture: no screen source available");
    return undefined;
  });
  log.info("Configured Windows system audio capture handlers");
}
