/*
 * Shows as a switch whether the permissions contain a public grant. The switch holds no state of
 * its own, so it moves only when the parent passes changed permissions. It is disabled for
 * automations and also without an update function, but only automations get a tooltip with the
 * reason.
 */
import type { Canvas } from "@/api/types";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { cn } from "@/client/kit/cn";
import { Switch } from "@/client/kit/forms/switch";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { isPublicGrant } from "@/client/things/sharing/model/grants";
import { SHARE_CATEGORY } from "./canvas-levels";

/**
 * Joins the label to the switch, so a click on the text works it too. The id is fixed, which
 * allows one such toggle on a page.
 */
const SWITCH_ID = "anyone-with-link";

interface PublicLinkToggleProps {
  readonly canvas: Pick<Canvas, "permissions" | "canvas_type">;
  /** Without it the switch only shows how things are. */
  readonly updatePublicAccess?: ((isPublic: boolean) => void) | undefined;
}

/** Lets anybody read the canvas who has its address. */
export function PublicLinkToggle({ canvas, updatePublicAccess }: PublicLinkToggleProps) {
  // Outranks updatePublicAccess: even an owner can't switch an automation. The checked state still
  // follows the permissions.
  const isAutomation = isAutomationCanvasType(canvas);
  // The tooltip wraps the whole row, so the reason also shows over the icon and the label.
  return (
    <Tooltip
      content={isAutomation && "Sharing publicly is not available for automations"}
      disabled={!isAutomation}
      align="start"
    >
      <div className="flex min-h-11 items-center gap-3">
        <IconTile icon="IconGlobus" className={cn(isAutomation && "opacity-50")} />
        <label
          htmlFor={SWITCH_ID}
          className={cn("min-w-0 flex-1 truncate font-medium text-sm", isAutomation && "opacity-50")}
        >
          Anyone with the link can view
        </label>
        <Switch
          id={SWITCH_ID}
          checked={canvas.permissions?.some(isPublicGrant) ?? false}
          disabled={isAutomation || !updatePublicAccess}
          onCheckedChange={updatePublicAccess}
          analyticsId="canvas-public-sharing-option-switch"
          analyticsCategory={SHARE_CATEGORY}
        />
      </div>
    </Tooltip>
  );
}
