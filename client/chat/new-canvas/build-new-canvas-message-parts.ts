/*
 * Turns what a composer holds into one ordered list of message parts.
 */
import type { SkillAction } from "@/client/chat/composer/field/composer-action";
import type { MessagePart } from "@/client/core/chat/message-part";
import type { NewCanvasUpload } from "./new-canvas-upload";

interface FirstMessage {
  readonly text: string;
  readonly uploadedFiles: readonly NewCanvasUpload[];
  readonly selectedActions: readonly SkillAction[];
}

/** The first message of a chat: skills, then files, then the text. */
export function buildNewCanvasMessageParts({
  text,
  uploadedFiles,
  selectedActions,
}: FirstMessage): MessagePart[] {
  // Blanks alone become an empty string, and then no text part is added, so the list can be empty
  // too.
  const words = text.trim();
  // `as const` keeps each `type` a literal, by which `MessagePart` tells its kinds apart.
  return [
    ...selectedActions.map(({ canvasId, name }) => ({ type: "skill", canvasId, skillName: name }) as const),
    ...uploadedFiles.map(({ file, id }) => ({ type: "file", file, fileId: id }) as const),
    ...(words === "" ? [] : [{ type: "text", text: words } as const]),
  ];
}
