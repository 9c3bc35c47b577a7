/*
 * Shows a single file in one of two ways: as a card with a look into its content, or as a plain
 * card with a line about type and size. `useChatFileActions` matches the file with the canvas and
 * says what a click does. The preview dialog stands beside either card and shares the hook's open
 * state, so a click on a file that doesn't open in the canvas panel has something to open.
 */
import { use } from "react";
import type { FileAttachment } from "@/api/types";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import { useClock } from "@/client/chat/panel/messages/use-clock";
import type { OutputFileHistory } from "@/client/chat/store/chat-message";
import { isInlinePreviewFile } from "@/client/chat/transcript/inline-preview-file";
import { CanvasFileContext } from "./canvas-file-context";
import { ChatFileCard } from "./chat-file-card";
import { ChatFilePreview } from "./chat-file-preview";
import { describeOutputFileHistory } from "./describe-output-file";
import { filePicture } from "./file-picture";
import { fileActionLabel, fileLine } from "./file-texts";
import { OutputFilePreviewCard } from "./output-file-preview-card";
import { useChatFileActions } from "./use-chat-file-actions";

interface ChatOutputFileViewProps {
  readonly attachment: FileAttachment;
  /**
   * Says which version was shown and which attachment it belonged to. Without it, version, author
   * and time come from the canvas or from the file itself.
   */
  readonly historyMetadata?: OutputFileHistory | undefined;
}

/** A file that the assistant made or shows. */
export function ChatOutputFileView({ attachment: { file }, historyMetadata }: ChatOutputFileViewProps) {
  const nowMs = useClock();
  const isOpenInPanel = useIsOpenInPanel();
  // What is left in `preview` is the dialog's open state and its setter.
  const { canvasFileAttachment, updatedAt, canDelete, hoverSublabel, onNavigate, ...preview } =
    useChatFileActions({ file, preferredCanvasAttachmentId: historyMetadata?.canvasAttachmentId });
  // The card with a look inside needs a file, a click action and a type that can be shown inline;
  // all else, a missing file included, gets the plain card. The first is disabled while its file
  // is on show: in the panel for a file of the canvas, in the dialog for any other.
  return (
    <>
      {file && onNavigate && isInlinePreviewFile(file) ? (
        <OutputFilePreviewCard
          file={file}
          sublabel={describeOutputFileHistory({
            file,
            canvasAttachment: canvasFileAttachment,
            historyMetadata,
            nowMs,
          })}
          actionLabel={fileActionLabel(file.filename, hoverSublabel)}
          onActivate={onNavigate}
          disabled={canvasFileAttachment ? isOpenInPanel(canvasFileAttachment.id) : preview.isPreviewOpen}
        />
      ) : (
        <ChatFileCard
          isUser={false}
          label={file?.filename || "File"}
          sublabel={file ? fileLine(file, updatedAt) : ""}
          icon="IconFiles"
          image={filePicture(file)}
          contentType={file?.content_type}
          filename={file?.filename}
          fileId={file?.id}
          canvasAttachmentId={canvasFileAttachment?.id}
          canDelete={canDelete}
          hoverSublabel={hoverSublabel}
          onNavigate={onNavigate}
        />
      )}
      <ChatFilePreview file={file} open={preview.isPreviewOpen} onOpenChange={preview.setIsPreviewOpen} />
    </>
  );
}

/**
 * Returns a function because hooks can't be called inside a branch, and the caller asks only where
 * an attachment was found.
 */
function useIsOpenInPanel(): (canvasAttachmentId: string) => boolean {
  const { visibleCanvasPanelTab = "" } = use(CanvasFileContext);
  const tab = parsePanelTabId(visibleCanvasPanelTab);
  // False for tabs of another kind and for a tab id that can't be parsed. With the tab of
  // "attachment_1" in front, only "attachment_1" gives true.
  return (canvasAttachmentId) => tab?.kind === "attachment" && tab.attachmentId === canvasAttachmentId;
}
