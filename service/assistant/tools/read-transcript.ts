/*
 * Writes the recordings of a canvas as one text, with a heading for each recording and a line for
 * each thing said, and gives the model an excerpt of it as material. The right to the canvas is
 * settled first, and the recordings are taken from the canvas that this check returns.
 */
import { z } from "zod";
import { recordingsOf } from "../../records/recordings";
import { memberCanvasFor } from "../../rights/canvases-and-folders";
import { saidIn } from "../recorded-meeting";
import { canvasIdIn } from "./canvas-address";
import { excerpt, FROM_LINE } from "./excerpt";
import { asMaterial } from "./material";
import { defineTool } from "./tool";

export const readTranscript = defineTool({
  name: "read_transcript",
  description:
    "Reads what was said in the meetings recorded on a canvas: the one beside this chat, or another one that the person may open. “microphone” is the side of whoever recorded, “system” are the others of a call.",
  input: z.object({
    canvas: z.string().optional().describe("Address or id of another canvas, such as memo_…"),
    from_line: FROM_LINE,
  }),
  changes: "nothing",
  async run({ canvas: named, from_line }, { service: { store }, asker, chat }) {
    const id = named ? canvasIdIn(named) : chat.canvas_id;
    const canvas = memberCanvasFor(store, asker, id, "viewer", "transcript");
    // Characters 11 to 18 of an ISO time are its clock time, such as 09:05:07. The day stands only
    // in the heading.
    const lines = recordingsOf(store, canvas.id).flatMap((recording) => [
      `# Recorded from ${recording.created_at}${recording.has_notes ? ", there are notes of it" : ""}`,
      ...saidIn(store, [recording]).map(
        ({ source, speaker, start_time, text }) =>
          `${start_time.slice(11, 19)} ${source} speaker ${speaker}: ${text}`,
      ),
    ]);
    // A recording without words still has its heading, so the note appears only where there are no
    // recordings at all.
    const text = lines.length > 0 ? excerpt(lines.join("\n"), from_line) : "(Nothing was recorded here.)";
    return { output: asMaterial("transcript", text) };
  },
});
