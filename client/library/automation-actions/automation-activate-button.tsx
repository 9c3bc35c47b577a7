/*
 * Draws one button whose label, look and explanation come from useAutomationToggle. The
 * explanation takes one of two ways: a tooltip while the button can be used, a DisabledReason
 * while it can't.
 */
import type { Canvas } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useAutomationToggle } from "./use-automation-toggle";

/** Turns an automation on or off from the bar over its page. */
export function AutomationActivateButton({ canvas }: { readonly canvas: Canvas }) {
  const { id: canvasId, prompt_blueprint: promptBlueprint } = canvas;
  const toggle = useAutomationToggle({ canvasId, promptBlueprint });
  // Stands after the hook, which has to run on every render, also for a canvas without an
  // automation.
  if (!promptBlueprint) return null;
  const { isDisabled, isChanging, tooltipContent } = toggle;
  // While a change is under way neither explanation shows, since the wait is short of any reason
  // to tell. The button then stays focusable though disabled, so keyboard users keep their place
  // and can press again after a failure.
  return (
    <DisabledReason reason={isDisabled && !isChanging ? tooltipContent : null}>
      <Tooltip content={tooltipContent} disabled={isDisabled}>
        <Button
          size="xs"
          variant={toggle.isEnabled ? "secondary" : "primary"}
          disabled={isDisabled}
          focusableWhenDisabled={isChanging}
          analyticsId="workflow-canvas-publish-toggle"
          analyticsCategory="workflow-canvas"
          onClick={(click) => void toggle.handleToggle(click)}
        >
          {toggle.label}
        </Button>
      </Tooltip>
    </DisabledReason>
  );
}
