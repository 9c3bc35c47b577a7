/*
 * Adds a fixed section to the end of the canvas and shows this as an artifact call. The call is
 * only announced and finished here; the text itself is written by append, straight through the
 * service.
 */
import type { Turn } from "../turn";

const SECTION = `## Weekend support

Until the end of the beta one of us looks after support mail on weekends.

| Weekend | Who |
| --- | --- |
| 20 March | Rafael Costa |
| 27 March | Samuel Osei |
| 3 April | Zoe Papadakis |

Whoever is on duty answers within four hours and writes down what can wait until Monday.
`;

/** Adds a section to the canvas, if whoever asks may change it. */
export async function changeDocument(turn: Turn): Promise<void> {
  if (!turn.mayWrite())
    return turn.say("I can't change this canvas from here, but I can tell you what I would write.");

  const callId = await turn.call("artifact", {
    content: SECTION,
    tool_caption: "Writing about weekend support",
  });
  await turn.service.prepareCanvas(turn.chat().canvas_id);
  // Asked again because the right may have changed during the awaits above. Nothing is awaited
  // between this check and the write.
  if (turn.mayWrite()) append(turn);
  await turn.finish({ callId, name: "artifact", output: "Written" });
  await turn.say("The canvas has a new section about weekend support.");
}

function append({ service, chat, question }: Turn): void {
  const canvas = service.readCanvas(chat().canvas_id);
  if (!canvas) return;
  // In an empty canvas trimStart removes the blank line before the section, so that the text
  // begins with its heading.
  const content = `${canvas.content.trimEnd()}\n\n${SECTION}`.trimStart();
  service.writeCanvas(canvas.id, content, question.userId, chat().id);
}
