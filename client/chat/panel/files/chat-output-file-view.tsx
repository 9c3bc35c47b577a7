import type { FileAttachment } from "@/api/types";
import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";
import type { OutputFileHistory } from "@/client/chat/store/chat-message";

interface ChatOutputFileViewProps {
  readonly attachment: FileAttachment;
  readonly historyMetadata?: OutputFileHistory | undefined;
}

/** A file that the assistant made or shows. */
export function ChatOutputFileView({ attachment }: ChatOutputFileViewProps) {
  return <QuoteChip icon="IconFileBend">{attachment.file?.filename ?? "File"}</QuoteChip>;
}
