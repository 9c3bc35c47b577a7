import { appBridge } from "@/client/core/bridge/app-bridge";
import { recordingSettings } from "@/client/core/device/recording-settings";
import type { PermissionState, RecordingPermissions } from "@/shared/bridge/payloads/meetings";

export type RecordingPermission = keyof RecordingPermissions;

const REQUESTS = {
  audioCapture: "request-audio-capture-permission",
  microphone: "request-microphone-permission",
} as const;

/**
 * Asks the system to let the client record, and answers what is decided then. Where the system doesn't ask the user
 * itself, its settings open at the right page.
 */
export async function requestRecordingPermission(
  permission: RecordingPermission,
  openSettings = true,
): Promise<PermissionState> {
  if ((await readPermission(permission)) === "granted") return "granted";
  if (await isGrantedNow(permission)) return "granted";
  const state = (await readPermission(permission)) ?? "not-determined";
  const settings = recordingSettings()[permission];
  if (state !== "granted" && openSettings && settings) {
    window.open(settings, "_blank", "noopener,noreferrer");
  }
  return state;
}

/** Nothing when the host can't tell. */
async function readPermission(permission: RecordingPermission): Promise<PermissionState | undefined> {
  try {
    return (await appBridge.invoke("get-permissions-status"))?.[permission];
  } catch (error) {
    appBridge.logger.warn("Could not read what may be recorded", { error });
    return undefined;
  }
}

async function isGrantedNow(permission: RecordingPermission): Promise<boolean> {
  try {
    return (await appBridge.invoke(REQUESTS[permission])) === true;
  } catch (error) {
    appBridge.logger.warn("Could not ask for a permission to record", { permission, error });
    return false;
  }
}
