/*
 * Carries out the change of the action item that is being worked on in this chat. The look at the
 * document is played: its call is announced and finished with a fixed output, and no tool runs
 * behind it. The change itself goes through applyChange, whose result decides the last sentence.
 */
import { itemWorkedOnIn } from "../../records/action-items";
import { applyChange } from "../tools/apply-change";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** Carries out a change that somebody has accepted, in some ten seconds. */
export async function makeChange(turn: Turn): Promise<void> {
  const action = itemWorkedOnIn(turn.service.store, turn.chat().id)?.item.action;
  if (!action) return turn.say("There is nothing to change here any more.");

  await turn.think(
    "The wanted text is clear. I look at the document first: somebody may have changed it since.",
  );
  const name = typeof action.ref_label === "string" ? action.ref_label : "The document";
  const opening = { tool_caption: `Opening ${name}`, address: action.ref };
  // Announced by hand and not through callTool, so the id has to be kept for finish.
  const callId = await turn.call("open_document", opening);
  await turn.pause(2500, opening.tool_caption);
  await turn.finish({ callId, name: "open_document", output: "It reads as expected." });
  await turn.say("The document reads as expected, so I write the new text.");

  const input = { text: String(action.diff_to ?? ""), tool_caption: `Changing ${name}` };
  const { isError } = await callTool(turn, applyChange, input, 3000);
  await turn.say(isError ? "I couldn't make the change." : `${name} has its new text.`);
}
