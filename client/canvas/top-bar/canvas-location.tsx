/*
 * Draws a breadcrumb trail that ends in the canvas's title. The right to edit is worked out once,
 * from the canvas and whether it is deleted, and then decides both whether the title can be
 * changed and whether the view-only badge stands beside it. The finished title goes as last item
 * into the trail of folders or the fixed trail of the canvas's kind, or stands alone. A rename
 * runs from the inline title through the rename hook, and a failure is both shown and passed back.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useSession } from "@/client/core/session/session";
import { Breadcrumb, BreadcrumbItem, BreadcrumbList } from "@/client/kit/basics/breadcrumb";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { useRenameCanvas } from "@/client/library/item-menu/use-rename-canvas";
import { CanvasTopBarMenu } from "./canvas-top-bar-menu";
import { fixedBreadcrumbs } from "./fixed-breadcrumbs";
import { FolderBreadcrumbs } from "./folder-breadcrumbs";
import { InlineEditableTitle } from "./inline-editable-title";
import { RestoreChatButton } from "./restore-chat-button";
import { TopBarGroup } from "./top-bar-group";
import { ViewOnlyBadge } from "./view-only-badge";
import { writeOn } from "./write-on";

interface CanvasLocationProps {
  readonly canvas: Canvas;
  readonly isDeleted: boolean;
  /** Given while the text has taken the chat's place. */
  readonly onRestoreChat?: (() => void) | undefined;
}

/** The folders that lead to a canvas and its title, with a mark for people who can't write in it. */
export function CanvasLocation({ canvas, isDeleted, onRestoreChat }: CanvasLocationProps) {
  const { user } = useSession();
  const { folder, canvas_type } = canvas;
  // A deleted canvas can't be edited whatever canEditCanvas says. The badge asks for isDeleted
  // again, so that a deleted canvas isn't marked as view-only.
  const canEdit = canEditCanvas(canvas) && !isDeleted;
  // While the restore button stands in for the title, neither renaming nor the context menu is
  // offered here.
  const title = onRestoreChat ? (
    <RestoreChatButton canvas={canvas} onRestoreChat={onRestoreChat} />
  ) : (
    <CanvasTitle canvas={canvas} canEdit={canEdit} hasMenu={user !== null && !isDeleted} />
  );
  const currentItem = (
    <>
      {title}
      {!canEdit && !isDeleted && (
        <TopBarGroup animateLayout>
          <ViewOnlyBadge canvas={canvas} />
        </TopBarGroup>
      )}
    </>
  );
  // A restricted folder counts as no folder, so its name isn't shown. Then fixedBreadcrumbs is
  // asked, and its null for a kind without a trail leads to the bare title.
  return (
    <Breadcrumb className="flex-1 max-sm:basis-32">
      <BreadcrumbList className="min-h-7">
        {folder && folder.type !== "restricted" ? (
          <FolderBreadcrumbs folder={folder} currentItem={currentItem} />
        ) : (
          (fixedBreadcrumbs(canvas_type, currentItem) ?? (
            <BreadcrumbItem className="flex-1">{currentItem}</BreadcrumbItem>
          ))
        )}
      </BreadcrumbList>
    </Breadcrumb>
  );
}

interface CanvasTitleProps {
  readonly canvas: Canvas;
  readonly canEdit: boolean;
  readonly hasMenu: boolean;
}

function CanvasTitle({ canvas, canEdit, hasMenu }: CanvasTitleProps) {
  // Follows the state that InlineEditableTitle reports, so that the context menu can step aside
  // during editing.
  const [isEditing, setIsEditing] = useState(false);
  const rename = useRenameCanvas(canvas);
  const save = async (title: string) => {
    try {
      await rename(title);
    } catch (error) {
      showErrorToast(error, "The title could not be saved");
      // Thrown on because InlineEditableTitle puts the typed text back when onSave rejects.
      // Swallowed here, a failed rename would look like a saved one.
      throw error;
    }
  };
  return (
    <h1 className="flex min-w-0 font-medium text-foreground text-sm">
      <ContextMenu>
        <ContextMenuTrigger
          // Text that is being written has the platform's own menu.
          disabled={isEditing || !hasMenu}
          render={<span />}
          className="flex min-w-0 items-center gap-1"
        >
          <span className="flex shrink-0 pl-1 text-icon-stroke">{getCanvasIcon(canvas, "sm").icon}</span>
          <InlineEditableTitle
            title={canvas.title ?? ""}
            defaultTitle="Untitled canvas"
            canEdit={canEdit}
            onSave={save}
            onEditingChange={setIsEditing}
            onWriteOn={() => writeOn(canvas.id)}
            analyticsId="edit-canvas-title"
            analyticsCategory="canvas-topbar"
          />
        </ContextMenuTrigger>
        <ContextMenuContent>
          <CanvasTopBarMenu canvas={canvas} type="contextMenu" />
        </ContextMenuContent>
      </ContextMenu>
    </h1>
  );
}
