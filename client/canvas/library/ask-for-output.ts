import { newMessageId } from "@/client/chat/store/chat-message";
import { buildUserChatMessage } from "@/client/chat/store/message-parts";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { ARTIFACT_KINDS, type ArtifactKind } from "./artifact-kinds";

/** Lets the assistant make something of a canvas: the wish stands in the chat, where it can be told more. */
export async function askForOutput(canvasId: string, chatId: string, kind: ArtifactKind): Promise<void> {
  const { label } = ARTIFACT_KINDS.find(({ key }) => key === kind) ?? ARTIFACT_KINDS[0];
  const text = `Make a ${label.toLowerCase()} from this canvas, as a file.`;
  await canvasChatActions(canvasId).postCanvasMessage(
    chatId,
    buildUserChatMessage(newMessageId(), [{ type: "text", text }]),
  );
}
