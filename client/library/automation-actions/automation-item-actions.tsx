/*
 * Builds the automation's part of a canvas menu: turning it on or off, running it, its runs and
 * its memory. The menu type is handed down to every entry, so the same code serves each kind of
 * menu. Requests are left to the two hooks, while the entries here decide what is offered and to
 * whom. The memory entry is exported because the menu of a run shows it too.
 */
import type { PromptBlueprint } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import {
  ItemMenuItem,
  ItemMenuLink,
  ItemMenuSeparator,
  type ItemMenuType,
} from "@/client/library/item-menu/item-menu-item";
import { useAutomationToggle } from "./use-automation-toggle";
import { useRunAutomation } from "./use-run-automation";

const CATEGORY = "workflow-item";

interface AutomationItemActionsProps {
  readonly canvasId: string;
  /**
   * Required here, unlike in the activate button: the caller has to know already that the canvas
   * has an automation.
   */
  readonly promptBlueprint: PromptBlueprint;
  readonly type: ItemMenuType;
  /** Whoever may only read an automation can run it, not turn it on or off. */
  readonly canEdit: boolean;
  /** Where the page offers them already. */
  readonly hideRunActions?: boolean;
}

/** What an automation's menu offers besides that of every canvas. */
export function AutomationItemActions({
  canvasId,
  promptBlueprint,
  type,
  canEdit,
  hideRunActions = false,
}: AutomationItemActionsProps) {
  // Null for an automation without a memory, which then gets no memory entry.
  const { memory_canvas_id: memoryId } = promptBlueprint;
  const { runNow } = useRunAutomation(canvasId);
  // With the run actions hidden, the memory entry is all that could be left. Without one too,
  // returning null avoids a separator with nothing above it.
  if (hideRunActions && !memoryId) return null;
  // hideRunActions takes away the toggle, the run entry and the link to the runs together; canEdit
  // concerns the toggle alone. With hideRunActions set and a memory present, the menu gets the
  // memory entry and the separator.
  return (
    <>
      {!hideRunActions && (
        <>
          {canEdit && (
            <AutomationActivateMenuItem canvasId={canvasId} promptBlueprint={promptBlueprint} type={type} />
          )}
          <ItemMenuItem
            type={type}
            analyticsId="workflow-item-dropdown-run"
            analyticsCategory={CATEGORY}
            onClick={() => void runNow()}
          >
            <Icon name="IconPlay" />
            Run now
          </ItemMenuItem>
          <ItemMenuLink
            type={type}
            analyticsId="workflow-item-dropdown-show-runs"
            analyticsCategory={CATEGORY}
          >
            <AppLink unstyled to="/agents/$agentId" params={{ agentId: canvasId }}>
              <Icon name="IconHistory" />
              Show all runs
            </AppLink>
          </ItemMenuLink>
        </>
      )}
      {memoryId && (
        <ViewMemoryMenuItem
          canvasId={memoryId}
          type={type}
          analyticsId="workflow-item-dropdown-view-memory"
          analyticsCategory={CATEGORY}
        />
      )}
      <ItemMenuSeparator type={type} />
    </>
  );
}

/**
 * Taken from the props above, so the types of both stay in step.
 */
type AutomationActivateMenuItemProps = Pick<
  AutomationItemActionsProps,
  "canvasId" | "promptBlueprint" | "type"
>;

/**
 * A component of its own, so that the toggle's hooks run just where the entry is shown. What
 * remains after taking out type is exactly what useAutomationToggle expects.
 */
function AutomationActivateMenuItem({ type, ...automation }: AutomationActivateMenuItemProps) {
  // isChanging is not needed here: isDisabled already covers it, and the entry has no focus
  // handling of its own for that time.
  const { label, tooltipContent, isDisabled, handleToggle } = useAutomationToggle(automation);
  // Unlike the activate button, this keeps the tooltip on while the entry is disabled, since no
  // DisabledReason stands around it. The same text is set as the description, so it doesn't depend
  // on the tooltip being open.
  return (
    <Tooltip content={tooltipContent} side="right">
      <ItemMenuItem
        type={type}
        disabled={isDisabled}
        analyticsId="workflow-item-dropdown-publish-toggle"
        analyticsCategory={CATEGORY}
        // The tooltip says why it can't be used.
        className="data-disabled:pointer-events-auto"
        aria-description={tooltipContent}
        onClick={() => void handleToggle()}
      >
        <Icon name="IconThunder" />
        {label}
      </ItemMenuItem>
    </Tooltip>
  );
}

interface ViewMemoryMenuItemProps {
  /** The canvas in which the automation keeps what it has learned. */
  readonly canvasId: string;
  readonly type: ItemMenuType;
  /**
   * Differs by caller, so that clicks from an automation's menu and from a run's menu can be told
   * apart.
   */
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/**
 * Opens the memory as an ordinary canvas page. The canvasId is that of the memory, not of the
 * automation, so callers have to pass memory_canvas_id.
 */
export function ViewMemoryMenuItem({ canvasId, ...props }: ViewMemoryMenuItemProps) {
  return (
    <ItemMenuLink {...props}>
      <AppLink unstyled to="/m/$canvasId" params={{ canvasId }}>
        <Icon name="IconBrain" />
        <span className="truncate">View memory</span>
      </AppLink>
    </ItemMenuLink>
  );
}
