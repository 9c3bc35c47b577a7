/*
 * Draws one file as a list item: a caption that opens it, a menu of further actions and a preview
 * dialog. `useChatFileActions` decides where a click leads and holds the open state that the
 * caption sets and the dialog reads.
 */
import type { FileAttachment } from "@/api/types";
import type { OutputFileHistory } from "@/client/chat/store/chat-message";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { ChatFileOverflowMenu } from "./chat-file-overflow-menu";
import { ChatFilePreview } from "./chat-file-preview";
import { FileCaption } from "./file-caption";
import { fileLine } from "./file-texts";
import { useChatFileActions } from "./use-chat-file-actions";

interface ChatOutputFileRowProps {
  readonly attachment: FileAttachment;
  /**
   * Its `canvasAttachmentId`, where there is one, ties the row to that attachment alone; without
   * it the file's id is looked up on the canvas.
   */
  readonly historyMetadata: OutputFileHistory | undefined;
}

/** One of several files that the assistant shows together. */
export function ChatOutputFileRow({ attachment: { file }, historyMetadata }: ChatOutputFileRowProps) {
  // Has to run before the early return below, since React needs the same hooks in the same order
  // on each render. It accepts a missing file and then gives no `onNavigate`.
  const actions = useChatFileActions({
    file,
    preferredCanvasAttachmentId: historyMetadata?.canvasAttachmentId,
  });
  if (!file) return null;
  // An empty filename also becomes "File", for the caption as well as the menu.
  const name = file.filename || "File";
  return (
    <li className="flex min-w-0 items-center gap-1 py-1.5 pr-2 pl-3 transition-colors hover:bg-accent/50">
      <FileCaption
        label={name}
        sublabel={fileLine(file)}
        actionText={actions.hoverSublabel}
        onNavigate={actions.onNavigate}
        mark={
          <IconTile>
            <FileTypeIcon contentType={file.content_type} filename={file.filename} />
          </IconTile>
        }
      />
      <ChatFileOverflowMenu
        label={name}
        canvasAttachmentId={actions.canvasFileAttachment?.id}
        fileId={file.id}
        filename={file.filename}
        canDelete={actions.canDelete}
      />
      <ChatFilePreview file={file} open={actions.isPreviewOpen} onOpenChange={actions.setIsPreviewOpen} />
    </li>
  );
}
