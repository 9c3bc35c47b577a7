import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import {
  useHasNewChangelog,
  useOpenChangelogDialog,
} from "@/client/shell/changelog/changelog-dialog-provider";

/**
 * Answers a finished update, and a check that found none. It listens from the start: the host tells of the update as soon
 * as the page has booted.
 */
export function UpdateResultToasts() {
  const hasNewChangelog = useHasNewChangelog();
  const openChangelogDialog = useOpenChangelogDialog();

  const tell = async (kind: "toastSuccess" | "toastInfo") => {
    try {
      const toasts = await import("@/client/kit/feedback/toasts");
      toasts[kind]("You're running the latest version of Korvel", {
        duration: "LONG",
        action: hasNewChangelog ? { label: "What's new", onClick: openChangelogDialog } : undefined,
      });
    } catch (error) {
      appBridge.logger.warn("Could not tell the result of an update", { error });
    }
  };
  useBridgeEvent("manual-update-completed", () => tell("toastSuccess"));
  useBridgeEvent("update-not-available", () => tell("toastInfo"));
  return null;
}
