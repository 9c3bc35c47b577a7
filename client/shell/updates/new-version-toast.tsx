/*
 * Keeps one toast in step with whether a newer web build is available: the effect shows it, and
 * its cleanup takes it away again.
 */
import { useEffect } from "react";
import { reloadForNewVersion } from "@/client/core/updates/reload-for-new-version";
import { useWebUpdate } from "@/client/core/updates/web-update";
import { dismissToast } from "@/client/kit/feedback/toast-manager";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";

/**
 * Showing and dismissing must use the same id, or the cleanup would miss the toast.
 */
const TOAST_ID = "new-version-available";

/** Tells in a browser without the navigation rail, whose button says the same, that a newer build is served. */
export function NewVersionToast() {
  const isAvailable = useWebUpdate().availableVersion !== null;
  useEffect(() => {
    if (!isAvailable) return undefined;
    offerNewVersion();
    // The toast has no time limit, so it has to be dismissed here when the component unmounts.
    return () => dismissToast(TOAST_ID);
  }, [isAvailable]);
  return null;
}

export function offerNewVersion(): void {
  toastInfo("New version available", {
    id: TOAST_ID,
    duration: "INFINITE",
    icon: <Icon name="IconArrowRotateClockwise" className="shrink-0 text-icon-stroke" />,
    action: { label: "Reload", onClick: () => reloadForNewVersion() },
  });
}
