import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { toastInfo, toastSuccess } from "@/client/kit/feedback/toasts";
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

  const tell = (toast: typeof toastInfo) =>
    toast("You're running the latest version of Korvel", {
      duration: "LONG",
      action: hasNewChangelog ? { label: "What's new", onClick: openChangelogDialog } : undefined,
    });
  useBridgeEvent("manual-update-completed", () => void tell(toastSuccess));
  useBridgeEvent("update-not-available", () => void tell(toastInfo));
  return null;
}
