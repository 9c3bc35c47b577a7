import type { ReactNode } from "react";
import type { ChatMessageAnnotationAttachment } from "@/client/chat/composer/composer-attachment";

interface SelectionCommentCaptureProps {
  readonly messageId: string;
  readonly disabled?: boolean;
  /** Comments on this message that wait in the composer. */
  readonly annotations?: readonly ChatMessageAnnotationAttachment[];
  readonly onSelectionMenuOpenChange?: (isOpen: boolean) => void;
  readonly children: ReactNode;
}

/** Stands around the words of an answer. */
export function SelectionCommentCapture({ children }: SelectionCommentCaptureProps) {
  return children;
}
