/*
 * Turns what the composer holds into one flat list of message parts. Each attachment is mapped to
 * a list of its own, so that one that isn't ready adds nothing and needs no filter afterwards.
 */
import type { SkillAction } from "@/client/chat/composer/field/composer-action";
import { type ComposerAttachment, isUploading } from "@/client/core/chat/composer-attachment";
import type { MessagePart } from "@/client/core/chat/message-part";

/**
 * The parts of the message to send: skills, attachments, then the text. What still uploads waits for the next message.
 */
export function composedMessageParts(
  text: string,
  attachments: readonly ComposerAttachment[],
  selectedActions: readonly SkillAction[],
): MessagePart[] {
  // Only an empty text is left out; one of mere spaces still becomes a part. With nothing at all
  // the list is empty.
  return [
    ...selectedActions.map(({ canvasId, name }) => ({ type: "skill", canvasId, skillName: name }) as const),
    ...attachments.flatMap(attachmentPart),
    ...(text === "" ? [] : [{ type: "text", text } as const]),
  ];
}

function attachmentPart(attachment: ComposerAttachment): MessagePart[] {
  if (isUploading(attachment)) return [];
  switch (attachment.type) {
    case "file":
      return [{ type: "file", fileId: attachment.fileId, file: attachment.file }];
    // Fields are picked one by one so that those for the composer's own use, such as localId and
    // the screenshot's URLs, stay behind.
    case "file_annotation": {
      const { type, fileId, fileName, fileContentType, body, target, screenshotFileId } = attachment;
      return [{ type, fileId, fileName, fileContentType, body, target, screenshotFileId }];
    }
    case "chat_message_annotation":
      return [{ type: attachment.type, body: attachment.body, target: attachment.target }];
    case "canvas_annotation":
      return [{ type: attachment.type, target: attachment.target }];
    case "action_item":
      return [{ type: attachment.type, actionItem: attachment.actionItem }];
  }
}
