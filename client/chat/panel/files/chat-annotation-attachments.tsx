/*
 * Picks the annotations out of a message's attachments, turns them into views and hands them to
 * AnnotationPreview.
 */
import type { ChatAttachment } from "@/api/types";
import {
  annotationAttachmentToView,
  isAnnotation,
} from "@/client/chat/panel/annotations/annotation-attachment-to-view";
import { AnnotationPreview } from "@/client/chat/panel/annotations/annotation-preview";

interface ChatAnnotationAttachmentsProps {
  readonly attachments: readonly ChatAttachment[];
  /**
   * Puts the preview at the end side when true, at the start side otherwise.
   */
  readonly isUser: boolean;
}

/** The comments that were sent with a message. */
export function ChatAnnotationAttachments({ attachments, isUser }: ChatAnnotationAttachmentsProps) {
  // The filter comes first, so the conversion gets nothing but annotations; other attachments are
  // dropped here.
  const annotations = attachments.filter(isAnnotation).map(annotationAttachmentToView);
  return <AnnotationPreview annotations={annotations} align={isUser ? "end" : "start"} />;
}
