import type { ChatAttachment } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { ChatFileAttachmentView } from "./chat-file-attachment-view";

interface ChatAttachmentGroupProps {
  readonly attachments: readonly ChatAttachment[];
  readonly isUser: boolean;
}

/** Files that were sent together. */
export function ChatAttachmentGroup({ attachments, isUser }: ChatAttachmentGroupProps) {
  return (
    <div className={cn("flex w-full min-w-0 flex-wrap gap-1.5", isUser && "justify-end")}>
      {attachments.map((attachment, index) =>
        attachment.type === "file" ? (
          <ChatFileAttachmentView
            key={attachment.file?.id ?? index}
            attachment={attachment}
            isOwnMessage={isUser}
          />
        ) : null,
      )}
    </div>
  );
}
