/*
 * Adds entries to a run's menu that start its automation again, open the automation's page and
 * open its memory. It draws nothing outside a dropdown or when the run no longer names an
 * automation. Starting goes through useRunAutomation, and the memory entry is shared with the
 * automation's own menu.
 */
import type { RunBlueprint } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import {
  ItemMenuItem,
  ItemMenuLink,
  ItemMenuSeparator,
  type ItemMenuType,
} from "@/client/library/item-menu/item-menu-item";
import { ViewMemoryMenuItem } from "./automation-item-actions";
import { useRunAutomation } from "./use-run-automation";

const CATEGORY = "workflow-run-actions";

interface AutomationRunActionsProps {
  readonly blueprint: RunBlueprint;
  readonly type: ItemMenuType;
}

/** What leads from a run to its automation. A run's context menu does without. */
export function AutomationRunActions({ blueprint, type }: AutomationRunActionsProps) {
  // Both ids can be missing on their own: without the automation nothing is drawn, without the
  // memory just its entry is left out.
  const { canvas_id: automationId, memory_canvas_id: memoryId } = blueprint;
  // Hooks have to run in the same order on every render, so this stands before the early return.
  // runAgain is offered only below that check, where automationId is set.
  const { runAgain } = useRunAutomation(automationId ?? "");
  // Runs outlive their automation.
  if (type !== "dropdown" || !automationId) return null;
  // The separator comes last and needs no condition, because the first two entries are always
  // there at this point.
  return (
    <>
      <ItemMenuItem
        type={type}
        analyticsId="workflow-run-actions-run-again"
        analyticsCategory={CATEGORY}
        onClick={() => void runAgain()}
      >
        <Icon name="IconPlay" />
        Run automation again...
      </ItemMenuItem>
      <ItemMenuLink
        type={type}
        analyticsId="workflow-run-actions-go-to-automation"
        analyticsCategory={CATEGORY}
      >
        <AppLink unstyled to="/agents/$agentId" params={{ agentId: automationId }}>
          <Icon name="IconCuteRobot" />
          Go to automation
        </AppLink>
      </ItemMenuLink>
      {memoryId && (
        <ViewMemoryMenuItem
          canvasId={memoryId}
          type={type}
          analyticsId="workflow-run-actions-view-memory"
          analyticsCategory={CATEGORY}
        />
      )}
      <ItemMenuSeparator type={type} />
    </>
  );
}
