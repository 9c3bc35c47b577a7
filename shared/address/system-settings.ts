/** The pages of the system's settings where recording is allowed, by system and permission. */
export const RECORDING_SETTINGS = {
  mac: {
    microphone: "x-apple.systempreferences:com.apple.preference.security?Privacy_Microphone",
    audioCapture: "x-apple.systempreferences:com.apple.preference.security?Privacy_ScreenCapture",
  },
  windows: { microphone: "ms-settings:privacy-microphone" },
} as const;

const ADDRESSES: readonly string[] = Object.values(RECORDING_SETTINGS).flatMap((pages) =>
  Object.values(pages),
);

/** Only these: other addresses of such schemes can change settings or start programs. */
export function isSystemSettingsAddress(address: string): boolean {
  return ADDRESSES.includes(address);
}
