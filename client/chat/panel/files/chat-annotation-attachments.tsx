import type { ChatAttachment } from "@/api/types";
import {
  AnnotationPreview,
  type AnnotationViewModel,
} from "@/client/chat/panel/annotations/annotation-preview";

interface ChatAnnotationAttachmentsProps {
  readonly attachments: readonly ChatAttachment[];
  readonly isUser: boolean;
}

/** The comments that were sent with a message. */
export function ChatAnnotationAttachments({ attachments, isUser }: ChatAnnotationAttachmentsProps) {
  return (
    <AnnotationPreview annotations={attachments.flatMap(toViewModel)} align={isUser ? "end" : "start"} />
  );
}

function toViewModel(attachment: ChatAttachment, index: number): AnnotationViewModel[] {
  const id = String(index);
  switch (attachment.type) {
    case "file_annotation": {
      const { file, body, screenshot_file: screenshot } = attachment;
      const screenshotUrl = screenshot?.signed_url;
      return [
        { kind: "file", id, fileName: file?.filename ?? "", body, ...(screenshotUrl && { screenshotUrl }) },
      ];
    }
    case "chat_message_annotation":
      return [
        {
          kind: "chat_message",
          id,
          selectedText: attachment.target.selected_text ?? "",
          body: attachment.body,
        },
      ];
    case "canvas_annotation":
      return [{ kind: "chat_message", id, selectedText: attachment.target.selected_text ?? "", body: "" }];
    default:
      return [];
  }
}
