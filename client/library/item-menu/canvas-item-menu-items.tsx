/*
 * Assembles the menu of a canvas from separate entry components, deciding by canvas type,
 * permission level, device and the caller's flags which of them appear. The main component works
 * out these facts once, builds the page path and passes the canvas and menu type down. Entries
 * that change the canvas are gathered in `ChangeItems`, rendered for those who may edit, while
 * deletion asks for the owner level. The entries carry out their own actions, so this code holds
 * no state.
 */
import type { Canvas } from "@/api/types";
import { canEditCanvas, isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { isDesktopApp } from "@/client/core/device/device";
import { AutomationItemActions } from "@/client/library/automation-actions/automation-item-actions";
import { AutomationRunActions } from "@/client/library/automation-actions/automation-run-actions";
import { ShareMenuItem } from "@/client/library/item-menu/share/share-menu-item";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";
import { CanvasInfoBlock } from "./canvas-info-block";
import { CopyCanvasLinkMenuItem } from "./copy-canvas-link-menu-item";
import { DeleteAutomationMenuItem, DeleteCanvasMenuItem } from "./delete-canvas-menu-item";
import { DuplicateCanvasMenuItem } from "./duplicate-canvas-menu-item";
import { ItemMenuSeparator, type ItemMenuType } from "./item-menu-item";
import { MoveCanvasMenuItem } from "./move-canvas-menu-item";
import { OpenInDesktopAppMenuItem } from "./open-in-desktop-app-menu-item";
import { OpenInNewTabMenuItem } from "./open-in-new-tab-menu-item";
import { OpenInNewWindowMenuItem } from "./open-in-new-window-menu-item";
import { RemoveFromFolderMenuItem } from "./remove-from-folder-menu-item";
import { RenameCanvasMenuItem } from "./rename-canvas-menu-item";
import { SkillMenuItems } from "./skill-menu-items";
import { StaffMenuSection } from "./staff-menu-section";

interface CanvasItemMenuItemsProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
  /**
   * Puts the pin entry at the very top. Otherwise it follows the run actions.
   */
  readonly pinActionFirst?: boolean;
  /** For menus that have these entries in a place of their own. */
  readonly hideOpenElsewhere?: boolean;
  /**
   * Reaches the actions of an automation, not those of a single run, which are shown regardless of
   * it.
   */
  readonly hideRunActions?: boolean;
  readonly hideCopyLink?: boolean;
  readonly hideShare?: boolean;
  /**
   * Handed to whichever delete entry is shown, for an automation or for any other canvas.
   */
  readonly onDelete?: () => void;
  /** Shows what the credits were spent on. */
  readonly onOpenChatUsage?: (() => void) | undefined;
}

/** What can be done with a canvas of any type wherever it is listed, as far as it is the user's to do. */
export function CanvasItemMenuItems({
  canvas,
  type,
  pinActionFirst = false,
  hideOpenElsewhere = false,
  hideRunActions = false,
  hideCopyLink = false,
  hideShare = false,
  onDelete,
  onOpenChatUsage,
}: CanvasItemMenuItemsProps) {
  const isAutomation = isAutomationCanvas(canvas);
  const isTemplate = canvas.canvas_type === "agent_template";
  // Whom only a link lets in learns nothing of the others.
  const isMember = canvas.type !== "shared";
  const isWeb = !isDesktopApp();
  // Automation types live under /a and the rest under /m, so an automation with id memo_1 gets
  // "/a/memo_1". The id is encoded so that a character such as a slash cannot split the path.
  const path = `/${isAutomationCanvasType(canvas) ? "a" : "m"}/${encodeURIComponent(canvas.id)}`;
  // Built once because it has two possible places below. Their conditions are opposites, so
  // exactly one of them renders it.
  const pin = (
    <PinMenuItem
      type={type}
      analyticsCategory={type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu"}
      itemType="canvas"
      itemId={canvas.id}
    />
  );
  // The order here is the order on screen, and the tests compare it entry by entry. The desktop
  // entry already hides itself inside the desktop client, but the `isWeb` check around it also
  // removes its separator, which would otherwise be left alone. Editing and deleting are checked
  // separately: an editor gets the change entries without "Delete", and a viewer gets neither.
  return (
    <>
      {pinActionFirst && pin}
      {!hideOpenElsewhere && isWeb && (
        <>
          <OpenInDesktopAppMenuItem path={path} type={type} />
          <ItemMenuSeparator type={type} />
        </>
      )}
      {!hideOpenElsewhere && (
        <>
          <OpenInNewTabMenuItem path={path} title={canvas.title} type={type} />
          <OpenInNewWindowMenuItem path={path} title={canvas.title} type={type} />
        </>
      )}
      {isAutomation && !isTemplate && (
        <AutomationItemActions
          canvasId={canvas.id}
          promptBlueprint={canvas.prompt_blueprint}
          type={type}
          canEdit={canEditCanvas(canvas)}
          hideRunActions={hideRunActions}
        />
      )}
      {canvas.canvas_type === "workflow_run" && canvas.blueprint && (
        <AutomationRunActions blueprint={canvas.blueprint} type={type} />
      )}
      {!pinActionFirst && pin}
      {!hideShare && !isTemplate && isMember && <ShareMenuItem canvas={canvas} type={type} />}
      {!hideCopyLink && <CopyCanvasLinkMenuItem canvas={canvas} type={type} />}
      {isWeb && <ItemMenuSeparator type={type} />}
      <DuplicateCanvasMenuItem canvas={canvas} type={type} />
      {canEditCanvas(canvas) && <ChangeItems canvas={canvas} type={type} />}
      {canvas.canvas_type === "skill" && <SkillMenuItems canvas={canvas} type={type} />}
      {canvas.current_permission_level === "owner" &&
        (isAutomation ? (
          <>
            <ItemMenuSeparator type={type} />
            <DeleteAutomationMenuItem canvas={canvas} type={type} onDelete={onDelete} />
          </>
        ) : (
          <DeleteCanvasMenuItem canvas={canvas} type={type} onDelete={onDelete} />
        ))}
      <StaffMenuSection
        recordId={canvas.id}
        type={type}
        analyticsId="memo-dashboard-link"
        analyticsCategory={type === "dropdown" ? "memo-item-dropdown" : "memo-item-context-menu"}
      />
      {isMember && (
        <>
          {isWeb && <ItemMenuSeparator type={type} />}
          {/* Nothing runs a template itself. What it cost is what was said about it. */}
          <CanvasInfoBlock
            canvas={canvas}
            blueprintId={isTemplate ? undefined : canvas.prompt_blueprint?.id}
            onOpenChatUsage={onOpenChatUsage}
            type={type}
          />
        </>
      )}
    </>
  );
}

/**
 * Expects the caller to have checked `canEditCanvas`, since it does not look at the permission
 * level itself.
 */
function ChangeItems({ canvas, type }: Pick<CanvasItemMenuItemsProps, "canvas" | "type">) {
  const { canvas_type, folder } = canvas;
  if (canvas_type === "agent_template") return null;
  // Automations and their runs have lists of their own.
  const hasFolder = canvas_type !== "workflow_run" && !isAutomationCanvas(canvas);
  // A skill can be renamed and taken out of its folder but gets no "Move to..." entry. Automations
  // and runs are left with "Rename..." alone, even if a folder is set on them. An ordinary canvas
  // gets the removal entry only while it lies in a folder.
  return (
    <>
      {hasFolder && canvas_type !== "skill" && <MoveCanvasMenuItem canvas={canvas} type={type} />}
      <RenameCanvasMenuItem canvas={canvas} type={type} />
      {hasFolder && folder && <RemoveFromFolderMenuItem canvas={canvas} folder={folder} type={type} />}
    </>
  );
}
