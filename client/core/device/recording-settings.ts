import { RECORDING_SETTINGS } from "@/shared/address/system-settings";
import { isMacUserAgent, isWindowsUserAgent } from "./device";

type RecordingSettings = { readonly [page in keyof typeof RECORDING_SETTINGS.mac]?: string };

/** The addresses of this system's own settings for recordings, as far as it has such pages. */
export function recordingSettings(): RecordingSettings {
  if (isMacUserAgent()) return RECORDING_SETTINGS.mac;
  return isWindowsUserAgent() ? RECORDING_SETTINGS.windows : {};
}
