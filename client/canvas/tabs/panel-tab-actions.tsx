/*
 * Works out what can be done with a file shown in the panel and offers it as a menu: download,
 * attach, version history and delete. The attachment is looked up on the canvas by the tab's id,
 * and the older version in sight comes from the state that the tabs share; from these follow the
 * file to act on and the entries to show. Attaching swaps the tab for another, and deleting closes
 * it. With no entry to offer, not even the button is drawn.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { useAttachmentActions } from "@/client/chat/panel/markers/use-attachment-actions";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { attachmentName, attachmentOfTab, shownAttachmentData } from "./canvas-attachments";
import { DeleteAttachmentDialog } from "./delete-attachment-dialog";
import type { PanelItem, PanelTabId } from "./panel-item";
import { usePanelTabState } from "./panel-tab-state";
import { useAttachFile } from "./use-attach-file";

const ANALYTICS_CATEGORY = "canvas-panel-tabs";

interface PanelTabActionsProps {
  readonly canvas: Canvas;
  readonly tab: PanelItem;
  readonly onActivatePanelTab: (tab: PanelTabId) => void;
  readonly onClosePanelTab: (tab: PanelTabId) => void;
  readonly onReplacePanelTab: (oldId: PanelTabId, newId: PanelTabId) => void;
  readonly showOnHover?: boolean;
  /**
   * Counts as true when left out; false hides the history entry even for a file with several
   * versions.
   */
  readonly showVersionHistory?: boolean;
  readonly triggerClassName?: string;
}

/** The menu of a file or another thing beside the canvas's text. Draws nothing where there is nothing to do. */
export function PanelTabActions(props: PanelTabActionsProps) {
  // The kind is checked out here, so the hooks of AttachmentActions run only for attachments.
  return props.tab.kind === "attachment" ? <AttachmentActions {...props} /> : null;
}

function AttachmentActions({
  canvas,
  tab,
  onActivatePanelTab,
  onClosePanelTab,
  onReplacePanelTab,
  showOnHover = false,
  showVersionHistory = true,
  triggerClassName,
}: PanelTabActionsProps) {
  // A library has hundreds of these menus, and few are ever opened.
  const [wasOpened, setWasOpened] = useState(false);
  const tabState = usePanelTabState();
  const attachment = attachmentOfTab(canvas, tab.id);
  const data = shownAttachmentData(attachment?.data);
  const previewed = attachment && tabState?.previewedFiles.get(attachment.id);
  const ownFile = data?.type === "file" ? { fileId: data.file.id, filename: data.file.filename } : undefined;
  // The version in sight wins: with version 2 of a file previewed while version 5 is current,
  // Download means version 2. Next comes the attachment's own file, and tab.download is left for
  // tabs to which the canvas yields no file.
  const file = previewed ?? ownFile ?? tab.download;
  const { attachFile, isAttaching } = useAttachFile(canvas.id);
  // Hooks have to run in the same order on each render, so this one is called even without an
  // attachment. Delete isn't offered then, because canDelete needs one.
  const { handleDownload, handleDelete, ...deletion } = useAttachmentActions({
    canvasId: canvas.id,
    attachmentId: attachment?.id ?? "",
    fileId: file?.fileId,
    filename: file?.filename,
    // The tab closes only after the deletion has succeeded; a failed one leaves it open.
    onDeleteSuccess: () => onClosePanelTab(tab.id),
  });

  const canEdit = canEditCanvas(canvas);
  const canDownload = Boolean(file?.fileId && file.filename);
  // Attaching changes the canvas, so somebody who can't edit it loses this entry but keeps
  // Download.
  const toAttach = canEdit ? tab.attachToCanvas : undefined;
  // Needs shared state that can open the list, a file of the attachment's own and more than one
  // version. A missing version counts as 1, so the entry stays away; version 3 brings it. While an
  // older version is in sight, it is left out.
  const hasHistory =
    showVersionHistory && tabState !== null && ownFile && !previewed && (attachment?.version ?? 1) > 1;
  const canDelete = attachment && !previewed && canEdit;
  const hasFileActions = canDownload || toAttach || hasHistory;
  // Has to stay below the hooks: an earlier return would change how many of them run once the
  // entries come or go.
  if (!hasFileActions && !canDelete) return null;

  const label = data ? attachmentName(data, attachment?.name) : tab.label;
  // attachFile shows its own error and answers undefined, so a failed attempt leaves the tab as it
  // was.
  const attach = async () => {
    const newId = toAttach && (await attachFile(toAttach));
    if (newId) onReplacePanelTab(tab.id, newId);
  };
  // The provider ends a history when a tab other than its attachment's becomes active, so this tab
  // is brought forward together with the list.
  const showHistory = () => {
    if (!attachment) return;
    onActivatePanelTab(tab.id);
    tabState?.openFileHistory(attachment.id);
  };
  // wasOpened never goes back to false, so the menu's content stays mounted after the first
  // opening. The dialog stands beside the menu, not in it, and so doesn't depend on the menu
  // staying open.
  return (
    <>
      <DropdownMenu onOpenChange={() => setWasOpened(true)}>
        <PanelTabOverflowButton label={label} showOnHover={showOnHover} className={triggerClassName} />
        <DropdownMenuContent align="end" side="bottom" keepMounted={wasOpened}>
          {canDownload && (
            <DropdownMenuItem
              analyticsId="download-canvas-attachment-file"
              analyticsCategory={ANALYTICS_CATEGORY}
              onSelect={() => void handleDownload()}
            >
              <Icon name="IconShareArrowDown" />
              Download
            </DropdownMenuItem>
          )}
          {toAttach && (
            <DropdownMenuItem
              analyticsId={
                toAttach.provenance === "output" ? "add-chat-file-as-artifact" : "attach-chat-file-as-source"
              }
              analyticsCategory={ANALYTICS_CATEGORY}
              disabled={isAttaching}
              onSelect={() => void attach()}
            >
              {isAttaching ? (
                <Icon name="IconLoader" className="animate-spin motion-reduce:animate-none" />
              ) : (
                <Icon name="IconPlusLarge" />
              )}
              {toAttach.provenance === "output" ? "Add as artifact" : "Attach as source"}
            </DropdownMenuItem>
          )}
          {hasHistory && (
            <DropdownMenuItem
              analyticsId="open-canvas-attachment-version-history"
              analyticsCategory={ANALYTICS_CATEGORY}
              onSelect={showHistory}
            >
              <Icon name="IconHistory" />
              Version history
            </DropdownMenuItem>
          )}
          {hasFileActions && canDelete && <DropdownMenuSeparator />}
          {canDelete && (
            <DropdownMenuItem
              variant="danger"
              analyticsId="delete-canvas-attachment-file"
              analyticsCategory={ANALYTICS_CATEGORY}
              onSelect={() => deletion.setIsConfirmDeleteOpen(true)}
            >
              <Icon name="IconTrashCan" />
              Delete
            </DropdownMenuItem>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      {wasOpened && (
        <DeleteAttachmentDialog {...deletion} label={label} onDelete={() => void handleDelete()} />
      )}
    </>
  );
}

interface PanelTabOverflowButtonProps {
  readonly label: string;
  readonly showOnHover: boolean;
  readonly className: string | undefined;
}

/** Opens the menu of actions. In a row it comes under the pointer, unless there is none. */
export function PanelTabOverflowButton({ label, showOnHover, className }: PanelTabOverflowButtonProps) {
  // Only the opacity hides the button, so it keeps its room in the row and the keyboard still
  // reaches it. The hover rule works only inside an element with the class "group".
  return (
    <Tooltip content="More actions">
      <DropdownMenuTrigger
        aria-label={`More actions for ${label}`}
        variant="ghost"
        size="iconXs"
        analyticsId="open-canvas-panel-tab-overflow"
        analyticsCategory={ANALYTICS_CATEGORY}
        className={cn(
          "text-icon-stroke",
          showOnHover &&
            "opacity-0 focus-visible:opacity-100 group-hover:opacity-100 data-popup-open:opacity-100 pointer-coarse:opacity-100",
          className,
        )}
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
    </Tooltip>
  );
}
