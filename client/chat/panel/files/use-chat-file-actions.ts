import { use, useState } from "react";
import type { FileRecord } from "@/api/types";
import { useMessageList } from "@/client/chat/panel/messages/list-context";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { CanvasFileContext } from "./canvas-file-context";
import { canvasAttachmentsOf, findCanvasAttachment } from "./find-canvas-attachment";

interface ChatFileOptions {
  readonly file: FileRecord | null | undefined;
  /** The attachment that a displayed file belonged to. */
  readonly preferredCanvasAttachmentId?: string | null | undefined;
}

/** What a click on a file of the chat does: it opens beside the canvas's text if it stands there, else over the chat. */
export function useChatFileActions({ file, preferredCanvasAttachmentId }: ChatFileOptions) {
  const { canvas } = useMessageList();
  const { onOpenCanvasPanelFile } = use(CanvasFileContext);
  const [isPreviewOpen, setIsPreviewOpen] = useState(false);
  const canvasAttachments = canvasAttachmentsOf(canvas);
  const canvasFileAttachment = findCanvasAttachment({ file, canvasAttachments, preferredCanvasAttachmentId });
  const opensInCanvas = canvasFileAttachment !== undefined && onOpenCanvasPanelFile !== undefined;
  const open = () => {
    if (opensInCanvas) onOpenCanvasPanelFile(canvasFileAttachment.id);
    else setIsPreviewOpen(true);
  };
  return {
    canvasFileAttachment,
    hoverSublabel: opensInCanvas ? "Open in Library" : "Preview file",
    onNavigate: file ? open : undefined,
    isPreviewOpen,
    setIsPreviewOpen,
    updatedAt: canvasFileAttachment?.updated_at,
    canDelete: canvasFileAttachment !== undefined && canEditCanvas(canvas),
  };
}
