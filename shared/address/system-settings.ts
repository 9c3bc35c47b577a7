/** The pages of the system's settings that recording needs: what the client may hear, and by which microphone. */
export const RECORDING_SETTINGS = {
  mac: {
    microphone: "x-apple.systempreferences:com.apple.preference.security?Privacy_Microphone",
    audioCapture: "x-apple.systempreferences:com.apple.preference.security?Privacy_ScreenCapture",
    sound: "x-apple.systempreferences:com.apple.preference.sound",
  },
  windows: { microphone: "ms-settings:privacy-microphone", sound: "ms-settings:sound" },
} as const;

const ADDRESSES: readonly string[] = Object.values(RECORDING_SETTINGS).flatMap((pages) =>
  Object.values(pages),
);

/** Only these: other addresses of such schemes can change settings or start programs. */
export function isSystemSettingsAddress(address: string): boolean {
  return ADDRESSES.includes(address);
}
