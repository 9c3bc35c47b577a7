/*
 * Turns a sent or queued message back into text, chosen skills and attachments, and loads them
 * into a draft as an edit. The message's attachments are read twice, once for skills and once for
 * the rest, and each pass returns an empty list for what belongs to the other. Whatever lacks the
 * data to be sent again is dropped without an error.
 */
import type { ChatAttachment } from "@/api/types";
import type { SkillAction } from "@/client/chat/composer/field/composer-action";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import type { ComposerAttachment } from "@/client/core/chat/composer-attachment";
import { isDismissedPromptsBlock } from "@/client/core/chat/message-markers";
import { getCachedCanvas } from "@/client/core/queries/canvases";
import { newAttachmentId } from "./attachment-store";
import type { ChatDraft, EditedMessage } from "./chat-draft";

/** Fills the composer from an earlier message, which the next one takes the place of. */
export function restoreMessageToComposer(
  draft: ChatDraft,
  message: Pick<ChatMessage, "content">,
  edited: Pick<EditedMessage, "kind" | "id">,
): void {
  const { attachments, ...content } = composerContentOf(message, draft.canvasId);
  // The edit begins before the attachments are replaced, since those of the unfinished draft are
  // expected back when the edit ends.
  draft.beginEdit(edited, content);
  draft.attachments.replace(attachments);
}

/** A message as it stood in the composer before it was sent. */
export function composerContentOf({ content }: Pick<ChatMessage, "content">, canvasId: string) {
  const attachments = content.flatMap((block) => (block.type === "attachment" ? [block.attachment] : []));
  // A block that records dismissed prompts isn't the writer's own text and must not be taken for
  // it. Of the remaining text blocks only the first is used, and without one the text is empty.
  const words = content.filter((block) => !isDismissedPromptsBlock(block));
  return {
    text: words.find((block) => block.type === "text")?.text ?? "",
    selectedActions: attachments.flatMap(toSkillAction),
    attachments: attachments.flatMap((attachment) => restored(attachment, canvasId)),
  };
}

function toSkillAction(attachment: ChatAttachment): SkillAction[] {
  if (attachment.type !== "skill" || !attachment.skill_name) return [];
  const { canvas_id: canvasId, skill_name: name } = attachment;
  // The message has only the skill's name and canvas, so the description stays empty.
  return [{ type: "skill", name, description: "", canvasId, submitOnSelect: false }];
}

/** An earlier message's attachment for the composer. Empty if it can't be sent again, such as a removed action item. */
function restored(attachment: ChatAttachment, canvasId: string): ComposerAttachment[] {
  switch (attachment.type) {
    case "action_item": {
      // Reads the cache only. If the canvas isn't cached, its action items are dropped as if they
      // had been removed.
      const items = getCachedCanvas(canvasId)?.action_items ?? [];
      const actionItem = items.find(({ id }) => id === attachment.action_item_id);
      return actionItem ? [{ type: "action_item", actionItem }] : [];
    }
    case "file":
      return attachment.file ? [{ type: "file", file: attachment.file, fileId: attachment.file.id }] : [];
    case "file_annotation": {
      // The annotation needs its file but not its screenshot, whose fields become null when it is
      // missing.
      const { file, body, target, screenshot_file: screenshot } = attachment;
      if (!file) return [];
      return [
        {
          type: "file_annotation",
          localId: newAttachmentId(),
          fileId: file.id,
          fileName: file.filename,
          fileContentType: file.content_type ?? "",
          body,
          target,
          screenshotFileId: screenshot?.id ?? null,
          screenshotSignedUrl: screenshot?.signed_url ?? null,
          screenshotBlobUrl: null,
        },
      ];
    }
    case "chat_message_annotation":
      return [
        {
          type: attachment.type,
          localId: newAttachmentId(),
          body: attachment.body,
          target: attachment.target,
        },
      ];
    case "canvas_annotation":
      return [{ type: attachment.type, localId: newAttachmentId(), target: attachment.target }];
    // Skills end up here, as toSkillAction has already taken them.
    default:
      return [];
  }
}
