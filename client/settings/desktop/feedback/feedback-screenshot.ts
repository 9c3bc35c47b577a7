import { appBridge } from "@/client/core/bridge/app-bridge";
import { perSession } from "@/client/core/session/per-session";

type Screenshot = Uint8Array<ArrayBuffer>;

/** A picture of the main window, as PNG: the one that goes along with the feedback, if any. */
export const feedbackScreenshotAtom = perSession<Screenshot | null>(null);

/** Nothing in a browser, and when the picture fails: feedback goes without it. */
export async function takeFeedbackScreenshot(): Promise<Screenshot | null> {
  try {
    const bytes = await appBridge.invoke("capture-screenshot");
    return bytes ? new Uint8Array(bytes) : null;
  } catch (error) {
    appBridge.logger.error("Failed to capture feedback screenshot", { error });
    return null;
  }
}
