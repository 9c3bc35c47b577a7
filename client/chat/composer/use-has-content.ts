/*
 * Applies the same test as sending does to the draft's text and skills together with the
 * attachments that have finished uploading.
 */
import { hasSendableContent } from "@/client/chat/composer/field/sendable-content";
import { isUploading } from "@/client/core/chat/composer-attachment";
import { useOptionalComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { useDraft } from "./chat-draft";
import { useComposerParts } from "./composer-parts";

/** Whether the composer holds anything that can be sent. */
export function useHasContent(): boolean {
  const { draft } = useComposerParts();
  // With no text and a single file still uploading, the count is 0 and there is nothing to send
  // yet.
  const attachmentCount =
    useOptionalComposerAttachments(
      ({ attachments }) => attachments.filter((attachment) => !isUploading(attachment)).length,
    ) ?? 0;
  return useDraft(draft, ({ text, selectedActions }) =>
    hasSendableContent({ text, attachmentCount, selectedActions, trimText: true }),
  );
}
