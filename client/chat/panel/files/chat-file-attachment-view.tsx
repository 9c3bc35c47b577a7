/*
 * Shows one sent file, either as a small picture to press or as a ChatFileCard with name, details
 * and menu. useChatFileActions supplies the click, its wording, the rights and the preview's open
 * state. ChatFilePreview stands beside both forms, so either can open it.
 */
import { useId } from "react";
import type { FileAttachment } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ChatFileCard } from "./chat-file-card";
import { ChatFilePreview } from "./chat-file-preview";
import { filePicture } from "./file-picture";
import { fileLine } from "./file-texts";
import { StoredPicture } from "./stored-picture";
import { useChatFileActions } from "./use-chat-file-actions";

interface ChatFileAttachmentViewProps {
  readonly attachment: FileAttachment;
  /**
   * Left out, it counts as true and the file stands at the end side.
   */
  readonly isOwnMessage?: boolean;
}

/** A file that was sent with a message. */
export function ChatFileAttachmentView({
  attachment: { file },
  isOwnMessage = true,
}: ChatFileAttachmentViewProps) {
  // The rest object is used for isPreviewOpen and setIsPreviewOpen, which go to ChatFilePreview
  // below.
  const { canvasFileAttachment, updatedAt, canDelete, hoverSublabel, onNavigate, ...preview } =
    useChatFileActions({ file });
  // Joins the button to its picture: the aria-label tells the action, and the description refers
  // to the picture.
  const pictureId = useId();
  const picture = filePicture(file);
  // The small picture needs both a picture and a click, since it shows no name or menu. A picture
  // without onNavigate therefore becomes a card, which gets no image and so shows a type icon. A
  // missing file becomes a card as well, labelled "File" with an empty second line.
  return (
    <>
      {picture && onNavigate ? (
        <Tooltip content={hoverSublabel} side="top">
          <Button
            variant="base"
            size="fitContent"
            aria-label={hoverSublabel}
            aria-describedby={pictureId}
            analyticsId="open-chat-file-attachment"
            analyticsCategory="chat-history"
            className={cn(
              "size-12 overflow-hidden rounded-lg border border-border bg-card hover:border-border-strong",
              isOwnMessage ? "self-end" : "self-start",
            )}
            onClick={onNavigate}
          >
            <StoredPicture id={pictureId} picture={picture} className="size-full object-contain" />
          </Button>
        </Tooltip>
      ) : (
        <ChatFileCard
          isUser={isOwnMessage}
          label={file?.filename || "File"}
          sublabel={file ? fileLine(file, updatedAt) : ""}
          icon="IconFiles"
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
