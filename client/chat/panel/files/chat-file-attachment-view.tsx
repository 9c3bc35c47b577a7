import type { FileAttachment } from "@/api/types";
import { ChatFileChip } from "./chat-file-chip";

interface ChatFileAttachmentViewProps {
  readonly attachment: FileAttachment;
  readonly isOwnMessage?: boolean;
}

/** A file that was sent with a message. */
export function ChatFileAttachmentView({ attachment, isOwnMessage = true }: ChatFileAttachmentViewProps) {
  return (
    <ChatFileChip
      file={attachment.file}
      align={isOwnMessage ? "end" : "start"}
      analyticsId="open-chat-file-attachment"
    />
  );
}
