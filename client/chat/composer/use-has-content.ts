import { hasSendableContent } from "@/client/chat/composer/field/sendable-content";
import { isUploading } from "./attachments/composer-attachment";
import { useOptionalComposerAttachments } from "./attachments/composer-attachments-context";
import { useDraft } from "./chat-draft";
import { useComposerParts } from "./composer-parts";

/** Whether there is anything to send. */
export function useHasContent(): boolean {
  const { draft } = useComposerParts();
  const attachmentCount =
    useOptionalComposerAttachments(
      ({ attachments }) => attachments.filter((attachment) => !isUploading(attachment)).length,
    ) ?? 0;
  return useDraft(draft, ({ text, selectedActions }) =>
    hasSendableContent({ text, attachmentCount, selectedActions, trimText: true }),
  );
}
