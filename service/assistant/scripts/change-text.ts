import { proposeChange } from "../tools/propose-change";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";
import { type NewText, newTextFor } from "./new-text";

/** "Rewrite the first paragraph", "Make it shorter", "Change the second paragraph to …": what a canvas says is to change. */
const WISH =
  /\b(rewrite|rephrase|reword|shorten)\b|\bmake (it|this|the \w+( \w+)?) shorter\b|\b(change|improve|edit)\b.{0,80}\bparagraph\b/i;

export function asksForNewText(question: string): boolean {
  return WISH.test(question);
}

/** Proposes the new text on a card, where people compare and change it before it takes the place of the old one. */
export async function changeText(turn: Turn): Promise<void> {
  if (!turn.mayWrite()) return turn.say("Only who may change this canvas can have its text changed.");
  const { service, chat, question } = turn;
  const canvas = service.readCanvas(chat().canvas_id);
  const change = newTextFor(question.text, canvas?.content ?? "");
  if (typeof change === "string") return turn.say(change);

  const fields = { canvas_reference: canvas?.id, old_str: change.before, new_str: change.after };
  const input = { type: "canvas_edit", fields, tool_caption: "Writing the new text" };
  const { isError, output } = await callTool(turn, proposeChange, input, 600);
  await turn.say(isError ? `I couldn't propose the new text. ${output}` : answerOf(change));
}

function answerOf({ what }: NewText): string {
  return `I've proposed ${what}. The card under the canvas shows it beside the old text: change what you like there, then accept it.

I'm a script, and no writer: a real language model puts more thought into it.`;
}
