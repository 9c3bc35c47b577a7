import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { RcChannelSelection } from "@/shared/bridge/payloads/updates";

/** What the main window has decided for this person, as the host passes it on; null until it has. */
export function useHostRcSelection(isEnabled: boolean, userId: string | null): RcChannelSelection | null {
  const [selection, setSelection] = useState<RcChannelSelection | null>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: for another person the host is asked anew.
  useEffect(() => {
    if (!isEnabled) return undefined;
    let isAnswerAwaited = true;
    const unsubscribe = appBridge.on("rc-channel-selection-updated", (selection) => {
      isAnswerAwaited = false;
      setSelection(selection);
    });
    appBridge.invoke("get-rc-channel-selection").then(
      (answer) => {
        if (isAnswerAwaited) setSelection(answer ?? null);
      },
      // The host tells of the selection once there is one.
      () => {},
    );
    return () => {
      isAnswerAwaited = false;
      unsubscribe();
      setSelection(null);
    };
  }, [isEnabled, userId]);

  return selection?.userId === userId ? selection : null;
}
