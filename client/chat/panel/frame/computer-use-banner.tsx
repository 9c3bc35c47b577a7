/*
 * Draws a status banner from the activity and the stop state of one hook, and nothing while there
 * is no activity. Three small functions turn phase, action and the stopping flag into title, line
 * and button label. A failed stop and a running retry can hold at once: the title then still tells
 * of the failure while the button says "Stopping".
 */
import { useComputerUse, useTellsOfComputerUse } from "@/client/core/device/computer-use";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";

/** Says that Korvel controls the computer, and stops it. */
export function ComputerUseBanner() {
  const { activity, isStopping, stop } = useComputerUse();
  // Stands above the early return because React needs the same hooks in the same order at each
  // render.
  useTellsOfComputerUse();
  if (!activity) return null;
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
  // Checked before isStopping, so the warning stays in view during a retry.
  if (phase === "stop_failed") return "Could not confirm control stopped";
  if (isStopping) return "Stopping control";
  return phase === "ready" ? "Computer control allowed" : "Controlling your computer";
}

function bannerLine({ phase, action }: ComputerUseActivity): string {
  if (phase === "stop_failed") return "Retry stop before continuing";
  // "move_mouse_to" reads "move mouse to"; a null action falls through to the waiting text.
  return action?.replaceAll("_", " ") ?? "Ready for the next action";
}

function stopLabel(isStopping: boolean, hasFailed: boolean): string {
  if (isStopping) return "Stopping";
  return hasFailed ? "Retry stop" : "Stop";
}
