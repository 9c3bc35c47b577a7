/*
 * Makes a canvas with a title and a text, shows it under the call and gives the model a ready link
 * for its answer. It goes into the folder of the chat's own canvas if the asker may change that
 * folder.
 */
import { z } from "zod";
import { addCanvas } from "../../records/add-canvas";
import { canvases } from "../../records/canvases";
import { folders } from "../../records/folders";
import { canChange } from "../../rights/levels";
import { canvasAddress, showFound } from "./canvas-address";
import { defineTool, type ToolPlace } from "./tool";

export const createCanvas = defineTool({
  name: "create_canvas",
  description:
    "Makes a new canvas with a text of its own, in the same folder as this one where the person may add to it.",
  input: z.object({
    title: z.string().min(1).max(200),
    content: z.string().describe("The text as markdown, without the title"),
  }),
  changes: "other things",
  async run({ title, content }, call) {
    const { id } = addCanvas(call.service, call.asker, { title, content, folder_id: folderFor(call) });
    const address = canvasAddress(call, id);
    showFound(call, "canvas", title, address);
    return { output: `It is there. Link to it in your answer: [${title}](${address})` };
  },
});

/**
 * Finds the folder by way of the chat's canvas. A canvas without a folder, a folder that is gone,
 * one of another organization or one that the asker can't change all give null, and the canvas is
 * made without a folder rather than refused.
 */
function folderFor({ service: { store }, asker, chat }: ToolPlace): string | null {
  const id = canvases(store).get(chat.canvas_id)?.folder_id;
  const folder = id ? folders(store).get(id) : undefined;
  const isOpen = folder?.organization_id === asker.organization_id && canChange(store, asker, folder);
  return isOpen ? folder.id : null;
}
