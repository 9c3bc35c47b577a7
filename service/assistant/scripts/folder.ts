/*
 * Writes a synthesis of a folder into one of its canvases. The text is made from the other
 * canvases first, shown as an artifact call, and written once the canvas is prepared.
 */
import { canvases, canvasesIn } from "../../records/canvases";
import { synthesisText } from "../folder-synthesis";
import type { Turn } from "../turn";

/** Writes what stands in the canvases beside this one. */
export async function drawFolderTogether(turn: Turn): Promise<void> {
  const { service, question } = turn;
  const { id: chatId, canvas_id: canvasId } = turn.chat();
  const folderId = canvases(service.store).get(canvasId)?.folder_id;
  if (!folderId || !turn.mayWrite()) return turn.say("I can't write a synthesis here.");
  // Leaves out every synthesis, so that none is built from an earlier one, nor from its own former
  // text.
  const others = canvasesIn(service.store, folderId).filter(({ canvas_type }) => canvas_type !== "synthesis");
  const content = synthesisText(others, service.address);
  const callId = await turn.call("artifact", { content, tool_caption: "Drawing the folder together" });
  await service.prepareCanvas(canvasId);
  // The right is checked again after the awaits. The content is the synthesis alone, with nothing
  // of the former text joined to it.
  if (turn.mayWrite()) service.writeCanvas(canvasId, content, question.userId, chatId);
  await turn.finish({ callId, name: "artifact", output: "Written" });
  await turn.say("The canvas now tells what stands in this folder.");
}
