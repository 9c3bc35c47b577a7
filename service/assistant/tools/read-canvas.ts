/*
 * Gives the model the text of one canvas, marked as material, and tells the chat what was opened.
 * The canvas has to be prepared before `openCanvas` takes its content.
 */
import { z } from "zod";
import { canvasAddress, canvasIdIn, openCanvas, showFound } from "./canvas-address";
import { excerpt, FROM_LINE } from "./excerpt";
import { asMaterial } from "./material";
import { defineTool } from "./tool";

export const readCanvas = defineTool({
  name: "read_canvas",
  description:
    "Reads the text of a canvas as markdown: of the one beside this chat, or of another one that the person may open.",
  input: z.object({
    canvas: z.string().optional().describe("Address or id of another canvas, such as memo_…"),
    from_line: FROM_LINE,
  }),
  changes: "nothing",
  async run({ canvas: named, from_line }, call) {
    // Names the same canvas as `openCanvas` does below: without an address it is the one beside
    // the chat.
    await call.service.prepareReading(named ? canvasIdIn(named) : call.chat.canvas_id);
    const { id, title, content } = openCanvas(call, named);
    const name = title || "Untitled";
    showFound(call, "canvas", name, canvasAddress(call, id));
    // Spaces and line breaks alone count as no text.
    const text = content.trim() ? excerpt(content, from_line) : "(There is no text in it yet.)";
    return { output: asMaterial(`${name}, ${canvasAddress(call, id)}`, text) };
  },
});
