import type { FileAttachment } from "@/api/types";
import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";

interface ChatFileAttachmentViewProps {
  readonly attachment: FileAttachment;
  readonly isOwnMessage?: boolean;
}

/** A file that was sent with a message. */
export function ChatFileAttachmentView({ attachment, isOwnMessage = true }: ChatFileAttachmentViewProps) {
  return (
    <QuoteChip icon="IconFileBend" align={isOwnMessage ? "end" : "start"}>
      {attachment.file?.filename ?? "File"}
    </QuoteChip>
  );
}
