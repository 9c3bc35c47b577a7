import type { FileAttachment } from "@/api/types";
import type { OutputFileHistory } from "@/client/chat/store/chat-message";
import { ChatFileChip } from "./chat-file-chip";

interface ChatOutputFileViewProps {
  readonly attachment: FileAttachment;
  readonly historyMetadata?: OutputFileHistory | undefined;
}

/** A file that the assistant made or shows. */
export function ChatOutputFileView({ attachment }: ChatOutputFileViewProps) {
  return <ChatFileChip file={attachment.file} align="start" analyticsId="open-chat-output-file" />;
}
