/*
 * Offers a ghost button that starts the canvas's automation through a shared hook and stays
 * disabled while the start is under way.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { useRunAutomation } from "@/client/library/automation-actions/use-run-automation";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";

interface RunNowButtonProps {
  readonly canvas: AutomationCanvas;
}

/** Starts an automation at once, also one that is turned off. */
export function RunNowButton({ canvas }: RunNowButtonProps) {
  const { runAndFollow, isStarting } = useRunAutomation(canvas.id);
  const run = (click: Pick<MouseEvent, "detail">) => {
    // Without a blueprint id the click does nothing. The click itself is handed on because the
    // hook takes its detail.
    if (canvas.prompt_blueprint.id) void runAndFollow(click);
  };
  return (
    <Button
      variant="ghost"
      size="xs"
      disabled={isStarting}
      analyticsId="workflow-canvas-run-workflow"
      analyticsCategory="workflow-canvas"
      onClick={run}
    >
      <Icon name="IconPlay" filled />
      Run now
    </Button>
  );
}
