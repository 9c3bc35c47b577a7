/*
 * Offers a menu to download a file and to remove it from the canvas, with a confirmation before
 * the removal. useAttachmentActions does the work and holds the state of the confirmation; the
 * props decide which entries appear. Choosing removal just opens the ConfirmDialog, whose confirm
 * button calls handleDelete. After a successful removal the page around the chat is told to close
 * the file.
 */
import { use, useState } from "react";
import { useAttachmentActions } from "@/client/chat/panel/markers/use-attachment-actions";
import { useMessageList } from "@/client/chat/panel/messages/list-context";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CanvasFileContext } from "./canvas-file-context";

/**
 * For the menu's own events; the confirmation reports under a category of its own.
 */
const ANALYTICS_CATEGORY = "chat-history";

interface ChatFileOverflowMenuProps {
  readonly label: string;
  /**
   * Names the file's place on the canvas, apart from fileId, which names the file itself. Removal
   * goes by this one and download by the other.
   */
  readonly canvasAttachmentId: string | undefined;
  readonly fileId: string | undefined;
  readonly filename: string | undefined;
  /**
   * Decides alone whether the removal entry and its confirmation exist.
   */
  readonly canDelete: boolean;
  readonly className?: string;
}

/** Saves a file of the chat, and takes it off the canvas. Nothing where neither can be done. */
export function ChatFileOverflowMenu({
  label,
  canvasAttachmentId,
  fileId,
  filename,
  canDelete,
  className,
}: ChatFileOverflowMenuProps) {
  // The canvas comes from the message list's context, so the menu must be rendered within such a
  // list.
  const { canvas } = useMessageList();
  const { onCloseCanvasPanelFile } = use(CanvasFileContext);
  // A chat has many of these menus, and few are ever opened.
  const [wasOpened, setWasOpened] = useState(false);
  const { isConfirmDeleteOpen, setIsConfirmDeleteOpen, isDeleting, handleDownload, handleDelete } =
    useAttachmentActions({
      canvasId: canvas.id,
      attachmentId: canvasAttachmentId ?? "",
      fileId,
      filename,
      // Runs on success, so a failed removal leaves the file open in the panel.
      onDeleteSuccess: () => {
        // Pages that show no files beside the chat give no such function, and then nothing has to
        // be closed.
        if (canvasAttachmentId) onCloseCanvasPanelFile?.(canvasAttachmentId);
      },
    });
  // A download needs the id as well as a name to save under; an empty name counts as none.
  const canDownload = Boolean(fileId && filename);
  // Stands after the hooks, which React needs in the same order on each render. With a fileId, a
  // filename and canDelete false, the menu has Download alone and no separator.
  if (!canDownload && !canDelete) return null;
  // The first report from the menu sets wasOpened, which is never set back, so the dialog is
  // mounted from then on. It stands beside the menu rather than in its content, so it stays when
  // the menu closes. While isDeleting holds, its confirm button is disabled, which keeps a second
  // press from starting another removal.
  return (
    <>
      <DropdownMenu onOpenChange={() => setWasOpened(true)}>
        <Tooltip content="More actions">
          <DropdownMenuTrigger
            aria-label={`More actions for ${label}`}
            size="iconXs"
            analyticsId="open-chat-file-overflow"
            analyticsCategory={ANALYTICS_CATEGORY}
            className={cn("relative z-1 text-icon-stroke", className)}
          >
            <Icon name="IconDotGrid1x3Horizontal" />
          </DropdownMenuTrigger>
        </Tooltip>
        <DropdownMenuContent align="end" side="bottom">
          {canDownload && (
            <DropdownMenuItem
              analyticsId="download-chat-file-attachment"
              analyticsCategory={ANALYTICS_CATEGORY}
              onSelect={() => void handleDownload()}
            >
              <Icon name="IconArrowInbox" />
              Download
            </DropdownMenuItem>
          )}
          {canDownload && canDelete && <DropdownMenuSeparator />}
          {canDelete && (
            <DropdownMenuItem
              variant="danger"
              analyticsId="delete-chat-file-attachment"
              analyticsCategory={ANALYTICS_CATEGORY}
              onSelect={() => setIsConfirmDeleteOpen(true)}
            >
              <Icon name="IconTrashCan" />
              Remove from canvas
            </DropdownMenuItem>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      {wasOpened && canDelete && (
        <ConfirmDialog
          open={isConfirmDeleteOpen}
          onOpenChange={setIsConfirmDeleteOpen}
          title={
            <>
              Remove <span className="posthog-sensitive">{label}</span> from the canvas?
            </>
          }
          description="The file will remain in the conversation."
          confirmLabel="Remove"
          variant="destructive"
          staysOpen
          isConfirmDisabled={isDeleting}
          analyticsId="delete-attachment"
          analyticsCategory="delete-attachment-dialog"
          onConfirm={handleDelete}
        />
      )}
    </>
  );
}
