/*
 * Draws the top of an automation's page: icon, name and an Active or Draft badge on one side,
 * actions on the other. The canvas decides the icon, the edit link and whether editing is offered,
 * while the blueprint supplies the name and the enabled flag. Running and switching on or off are
 * left to hooks, whose busy flags disable the matching buttons. The run action moves into the menu
 * on mobile.
 */
import type { Canvas, PromptBlueprint } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { entityLabels } from "@/client/core/format/nouns";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button } from "@/client/kit/buttons/button";
import { PageHeading } from "@/client/kit/chrome/page-heading";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useAutomationToggle } from "@/client/library/automation-actions/use-automation-toggle";
import { useRunAutomation } from "@/client/library/automation-actions/use-run-automation";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";

/**
 * Analytics category for the buttons in the header itself; the menu's trigger and its run item
 * report under the one below.
 */
const CATEGORY = "agent-detail";
const MENU_CATEGORY = "agent-detail-menu";

interface AgentDetailHeaderProps {
  readonly canvas: Canvas;
  readonly blueprint: PromptBlueprint;
}

/** What the automation is called, whether it is on, and what can be done with it. */
export function AgentDetailHeader({ canvas, blueprint }: AgentDetailHeaderProps) {
  // Decides where "Run now" appears: as a button when false, as the first menu item when true, so
  // it is offered in one place at a time.
  const isMobile = useIsMobile();
  // Held here rather than in the button, so that the button and the menu item share one isStarting
  // flag and a start under way disables whichever is shown.
  const { runNow, isStarting } = useRunAutomation(canvas.id);
  // The enable button and the edit link depend on canEditCanvas, but running does not. The shared
  // menu items are told to hide their run actions, since this header offers its own and they would
  // otherwise appear twice. An empty or missing name falls back to an untitled label in the
  // heading.
  return (
    <header className="flex flex-wrap items-center gap-x-4 gap-y-3 py-4">
      <div className="flex min-w-0 flex-[1_1_16rem] items-center gap-3">
        <IconTile className="size-10">{getCanvasIcon(canvas, "lg").icon}</IconTile>
        <PageHeading className="posthog-sensitive min-w-0 truncate">
          {blueprint.name || `Untitled ${entityLabels.automation}`}
        </PageHeading>
        {blueprint.enabled ? (
          <Badge variant="success" size="sm">
            Active
          </Badge>
        ) : (
          <Badge variant="secondary" size="sm">
            Draft
          </Badge>
        )}
      </div>
      <div className="flex shrink-0 items-center gap-2">
        {!isMobile && (
          <Button
            variant="outline"
            size="sm"
            disabled={isStarting}
            analyticsId="agent-detail-run"
            analyticsCategory={CATEGORY}
            onClick={(click) => void runNow(click)}
          >
            <Icon name="IconPlay" filled />
            Run now
          </Button>
        )}
        {canEditCanvas(canvas) && (
          <>
            <EnableButton canvas={canvas} blueprint={blueprint} />
            <AppLink
              variant="outline"
              size="sm"
              to="/a/$workflowId"
              params={{ workflowId: canvas.id }}
              data-tab-title={blueprint.name ?? undefined}
              analyticsId="agent-detail-edit"
              analyticsCategory={CATEGORY}
            >
              <Icon name="IconPencil" />
              Edit {entityLabels.automation}
            </AppLink>
          </>
        )}
        <DropdownMenu>
          <Tooltip content="More actions">
            <DropdownMenuTrigger
              variant="outline"
              size="iconSm"
              aria-label="Automation menu"
              analyticsId="open"
              analyticsCategory={MENU_CATEGORY}
            >
              <Icon name="IconDotGrid1x3Horizontal" />
            </DropdownMenuTrigger>
          </Tooltip>
          <DropdownMenuContent align="end">
            {isMobile && (
              <>
                <DropdownMenuItem
                  disabled={isStarting}
                  analyticsId="agent-detail-menu-run"
                  analyticsCategory={MENU_CATEGORY}
                  onClick={() => void runNow()}
                >
                  <Icon name="IconPlay" filled />
                  Run now
                </DropdownMenuItem>
                <DropdownMenuSeparator />
              </>
            )}
            <CanvasItemMenuItems canvas={canvas} type="dropdown" hideRunActions />
          </DropdownMenuContent>
        </DropdownMenu>
      </div>
    </header>
  );
}

/**
 * Switches the automation on or off. The hook supplies the state, the label and the explanation
 * together, so this component just maps them onto a button: outlined when enabled, primary when
 * not. It is rendered by the header for those who may edit the canvas.
 */
function EnableButton({ canvas, blueprint }: AgentDetailHeaderProps) {
  const { isEnabled, isDisabled, isChanging, label, tooltipContent, handleToggle } = useAutomationToggle({
    canvasId: canvas.id,
    promptBlueprint: blueprint,
  });
  // The same text is shown by one of two wrappers. A usable button has the ordinary tooltip; a
  // disabled one has DisabledReason instead. While a change is running the reason is left out, as
  // the button is blocked for just that moment, and focusableWhenDisabled lets it keep keyboard
  // focus, which would otherwise be lost halfway through the switch.
  return (
    <DisabledReason reason={isDisabled && !isChanging ? tooltipContent : null}>
      <Tooltip content={tooltipContent} disabled={isDisabled}>
        <Button
          variant={isEnabled ? "outline" : "primary"}
          size="sm"
          disabled={isDisabled}
          focusableWhenDisabled={isChanging}
          analyticsId="agent-detail-enabled-toggle"
          analyticsCategory={CATEGORY}
          onClick={(click) => void handleToggle(click)}
        >
          <Icon name={isEnabled ? "IconCircleX" : "IconCircleCheck"} filled={!isEnabled} />
          {label}
        </Button>
      </Tooltip>
    </DisabledReason>
  );
}
