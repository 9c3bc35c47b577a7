import type {
  CanvasAnnotationAttachment,
  ChatAttachment,
  ChatMessageAnnotationAttachment,
  FileAnnotationAttachment,
} from "@/api/types";
import type { AnnotationViewModel } from "./annotation-view-model";
import { formatAnnotationTargetLabel } from "./target-label";

type CommentAttachment = ChatMessageAnnotationAttachment | FileAnnotationAttachment;
type AnnotationAttachment = CommentAttachment | CanvasAnnotationAttachment;

/** A comment on a place in a file or on a passage of the chat. */
export function isComment(attachment: ChatAttachment): attachment is CommentAttachment {
  return attachment.type === "chat_message_annotation" || attachment.type === "file_annotation";
}

/** A comment, or a passage of the canvas that was sent without one. */
export function isAnnotation(attachment: ChatAttachment): attachment is AnnotationAttachment {
  return isComment(attachment) || attachment.type === "canvas_annotation";
}

/** A comment that was sent, as a row of the list of comments. Its place tells it from others about the same thing. */
export function annotationAttachmentToView(
  attachment: AnnotationAttachment,
  place: number,
): AnnotationViewModel {
  const { target } = attachment;
  if (attachment.type !== "file_annotation") {
    return {
      kind: "chat_message",
      id: `${target.message_id ?? "canvas"}-${place}`,
      selectedText: target.selected_text ?? "",
      // A passage of the canvas comes without words of its own.
      body: attachment.type === "chat_message_annotation" ? attachment.body : "",
    };
  }
  const { file, body, screenshot_file: screenshot } = attachment;
  const filename = file?.filename || "file";
  return {
    kind: "file",
    id: `${file?.id ?? filename}-${place}`,
    fileName: filename,
    contentType: file?.content_type ?? undefined,
    body,
    targetLabel: formatAnnotationTargetLabel(target, { content_type: file?.content_type, filename }),
    screenshotUrl: screenshot?.signed_url ?? undefined,
  };
}
