import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";

/** Says that Korvel controls the computer, and stops it. */
export function ComputerUseBanner() {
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

  if (!activity) return null;
  const stop = () => {
    setHasAskedToStop(true);
    appBridge.invoke("computer-use:stop").catch(() => setHasAskedToStop(false));
  };
  const isStopping = hasAskedToStop || activity.phase === "stopping";
  const hasFailed = activity.phase === "stop_failed";
  return (
    <Alert
      role="status"
      aria-live="polite"
      aria-label="Korvel Computer Use"
      variant={hasFailed ? "destructive" : "default"}
      className="mx-3 mt-3 w-auto shrink-0 pr-24"
    >
      <Icon name="IconWindowCursor" />
      <AlertTitle>{bannerTitle(activity, isStopping)}</AlertTitle>
      <AlertDescription>{bannerLine(activity)}</AlertDescription>
      <Button
        variant="destructiveSubtle"
        size="xs"
        disabled={isStopping}
        analyticsId="stop-computer-use"
        analyticsCategory="computer-use"
        onClick={stop}
        className="absolute inset-y-0 right-3 my-auto gap-1"
      >
        <Icon name="IconStop" size={12} />
        {stopLabel(isStopping, hasFailed)}
      </Button>
    </Alert>
  );
}

function bannerTitle({ phase }: ComputerUseActivity, isStopping: boolean): string {
  if (phase === "stop_failed") return "Could not confirm control stopped";
  if (isStopping) return "Stopping control";
  return phase === "ready" ? "Computer control allowed" : "Controlling your computer";
}

function bannerLine({ phase, action }: ComputerUseActivity): string {
  if (phase === "stop_failed") return "Retry stop before continuing";
  return action?.replaceAll("_", " ") ?? "Ready for the next action";
}

function stopLabel(isStopping: boolean, hasFailed: boolean): string {
  if (isStopping) return "Stopping";
  return hasFailed ? "Retry stop" : "Stop";
}
