const HEADPHONE_WORDS = ["headphone", "airpod", "earpod", "earphone", "earbud"];

/** Whether only this machine's user hears what it plays. Without an answer somebody else may. */
export async function hasHeadphones(): Promise<boolean> {
  try {
    const devices = await navigator.mediaDevices.enumerateDevices();
    const output = devices.find(({ kind, deviceId }) => kind === "audiooutput" && deviceId === "default");
    const label = output?.label.toLowerCase() ?? "";
    return HEADPHONE_WORDS.some((word) => label.includes(word));
  } catch {
    // A wrong "no" only has sound cleaned that was clean.
    return false;
  }
}
