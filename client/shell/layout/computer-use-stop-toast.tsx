import { useEffect, useEffectEvent } from "react";
import { useComputerUse, useIsComputerUseTold } from "@/client/core/device/computer-use";
import { dismissToast } from "@/client/kit/feedback/toast-manager";
import { toastError } from "@/client/kit/feedback/toasts";

const TOAST_ID = "computer-use-stop-failed";

/**
 * Tells on every page that the control of the computer may not have ended: until it has, Korvel neither quits nor
 * updates. Chats say so themselves.
 */
export function ComputerUseStopToast() {
  const { activity, stop } = useComputerUse();
  const isTold = useIsComputerUseTold();
  const isShown = activity?.phase === "stop_failed" && !isTold;
  const retry = useEffectEvent(stop);
  useEffect(() => {
    if (!isShown) return undefined;
    toastError("Could not confirm control stopped", {
      id: TOAST_ID,
      duration: "INFINITE",
      description: "Retry stop before continuing",
      action: { label: "Retry stop", onClick: () => retry() },
    });
    return () => dismissToast(TOAST_ID);
  }, [isShown]);
  return null;
}
