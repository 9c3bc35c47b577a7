/*
 * Goes through what the system demands in a fixed order and words the first obstacle as an
 * instruction: missing grants, then a pending restart, then a screen capture that doesn't work.
 */
import {
  type ComputerUseAccess,
  SCREEN_CAPTURE_FAILED,
} from "@/host/computer-use/driver/settings/computer-use-access";

/** What the user has to do before the system lets anybody work the desktop. Null when it does. */
export async function missingPermission(
  access: Pick<ComputerUseAccess, "permissionStatus" | "isRestartPending" | "screenCapture">,
  verifyScreenCapture: () => Promise<boolean>,
): Promise<string | null> {
  const { accessibility, screenRecording } = access.permissionStatus();
  const { isRestartPending, screenCapture } = access;
  // While a restart is pending, Screen Recording isn't listed, because the restart message below
  // deals with it. A missing Accessibility is still reported before the restart.
  const missing = [
    !accessibility && "Accessibility",
    !screenRecording && !isRestartPending && "Screen Recording",
  ].filter(Boolean);
  if (missing.length > 0) {
    return `Korvel needs ${missing.join(" and ")} access in System Settings. Grant access in Korvel Settings, then try again.`;
  }
  if (isRestartPending) {
    return "Finish Screen Recording setup: after enabling Screen Recording in System Settings, choose Restart Korvel in Korvel Settings.";
  }
  // The check runs only while capture isn't known to work, so a verified state costs no call.
  if (screenCapture === "verified" || (await verifyScreenCapture())) return null;
  return `${SCREEN_CAPTURE_FAILED}, then choose Open Settings next to Screen Recording in Korvel Settings and try again.`;
}
