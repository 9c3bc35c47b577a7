import { canvases } from "../../records/canvases";
import { titleOf } from "../titles";
import { artifact } from "../tools/artifact";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** The name by which pages call an automation that has nothing but a description. */
const NAME_AT_FIRST = "New automation";

/** Takes what somebody described as an automation's instructions, and names it after them. */
export async function setUpAutomation(turn: Turn): Promise<void> {
  const { text } = turn.question;
  if (!turn.mayWrite()) return turn.say("I can't change this automation from here.");
  // Asked again, it has written them already, or was cut off before.
  const isWritten = turn.service.readCanvas(turn.chat().canvas_id)?.content.includes(text.trim());
  const input = { place: "below", content: text, tool_caption: "Writing the instructions" };
  if (!isWritten && (await callTool(turn, artifact, input, 500)).isError) {
    return turn.say("I couldn't write the instructions. Please write them beside this chat.");
  }
  rename(turn, titleOf(text));
  await turn.say(`What you described stands in the instructions now. Two steps are left:

1. **Add Trigger** says when it runs
2. **Activate** switches it on

**Run now** tries it out before.`);
}

function rename({ service, chat, tell }: Turn, title: string): void {
  const { canvas_id } = chat();
  if (!title || canvases(service.store).get(canvas_id)?.title !== NAME_AT_FIRST) return;
  canvases(service.store).patch(canvas_id, { title });
  tell({ event: "title_generated", data: { chat_id: null, title } });
}
