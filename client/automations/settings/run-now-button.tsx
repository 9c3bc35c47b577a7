import type { AutomationCanvas } from "@/client/automations/model/automation-canvas";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { useRunAutomation } from "@/client/library/automation-actions/use-run-automation";

interface RunNowButtonProps {
  readonly canvas: AutomationCanvas;
  /** As an entry of a menu where the bar has no room for it. */
  readonly type?: "button" | "dropdown";
}

/** Starts an automation at once, also one that is turned off. */
export function RunNowButton({ canvas, type = "button" }: RunNowButtonProps) {
  const { runAndFollow, isStarting } = useRunAutomation(canvas.id);
  const run = (click: Pick<MouseEvent, "detail">) => {
    if (canvas.prompt_blueprint.id) void runAndFollow(click);
  };
  const props = {
    disabled: isStarting,
    analyticsId: "workflow-canvas-run-workflow",
    analyticsCategory: "workflow-canvas",
    onClick: run,
  };
  const content = (
    <>
      <Icon name="IconPlay" filled />
      Run now
    </>
  );
  if (type === "dropdown") return <DropdownMenuItem {...props}>{content}</DropdownMenuItem>;
  return (
    <Button {...props} variant="ghost" size="xs">
      {content}
    </Button>
  );
}
