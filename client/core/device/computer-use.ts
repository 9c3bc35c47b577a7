import { atom, useAtomValue, useSetAtom } from "jotai";
import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useHostValue } from "@/client/core/bridge/use-host-value";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";

export interface ComputerUse {
  /** What Korvel does on this computer; null while it leaves it alone. */
  readonly activity: ComputerUseActivity | null;
  readonly isStopping: boolean;
  readonly stop: () => void;
}

/** Follows Korvel's control of this computer. */
export function useComputerUse(): ComputerUse {
  const activity = useHostValue({
    channel: "computer-use:activity-changed",
    ask: () => appBridge.invoke("computer-use:get-activity"),
    failure: "Could not ask who controls this computer",
  });
  /** What somebody asked to stop. What the host tells next says what became of that. */
  const [askedToStop, setAskedToStop] = useState<ComputerUseActivity | null>(null);

  return {
    activity,
    isStopping: activity !== null && (activity === askedToStop || activity.phase === "stopping"),
    stop: () => {
      setAskedToStop(activity);
      appBridge.invoke("computer-use:stop").catch(() => setAskedToStop(null));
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
