import { atom, useAtomValue, useSetAtom } from "jotai";
import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";

export interface ComputerUse {
  /** What Korvel does on this computer; null while it leaves it alone. */
  readonly activity: ComputerUseActivity | null;
  readonly isStopping: boolean;
  readonly stop: () => void;
}

/** Follows Korvel's control of this computer. */
export function useComputerUse(): ComputerUse {
  const [activity, setActivity] = useState<ComputerUseActivity | null>(null);
  const [hasAskedToStop, setHasAskedToStop] = useState(false);

  useEffect(() => {
    let isOutdated = false;
    const unsubscribe = appBridge.on("computer-use:activity-changed", (next) => {
      isOutdated = true;
      setActivity(next);
      if (next?.phase !== "stopping") setHasAskedToStop(false);
    });
    appBridge.invoke("computer-use:get-activity").then(
      (current) => {
        if (!isOutdated) setActivity(current ?? null);
      },
      // Without an answer there is nothing to stop, and the next change is told anyway.
      () => {},
    );
    return () => {
      isOutdated = true;
      unsubscribe();
    };
  }, []);

  return {
    activity,
    isStopping: activity !== null && (hasAskedToStop || activity.phase === "stopping"),
    stop: () => {
      setHasAskedToStop(true);
      appBridge.invoke("computer-use:stop").catch(() => setHasAskedToStop(false));
    },
  };
}

const tellingViewsAtom = atom(0);

/** Marks a view that tells about the control of this computer for as long as it is there. */
export function useTellsOfComputerUse(): void {
  const setViews = useSetAtom(tellingViewsAtom);
  useEffect(() => {
    setViews((count) => count + 1);
    return () => setViews((count) => count - 1);
  }, [setViews]);
}

/** Whether a view in sight tells about the control of this computer. */
export function useIsComputerUseTold(): boolean {
  return useAtomValue(tellingViewsAtom) > 0;
}
