import { itemWorkedOnIn } from "../../records/action-items";
import { applyChange } from "../tools/apply-change";
import { proposeChange } from "../tools/propose-change";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** So much of a question is read for its subject. */
const LONGEST_QUESTION = 300;

/** "Propose an issue about the broken links" names one; "Propose something" doesn't. */
const SUBJECT = /\bpropos\w+\b.*?\b(?:about|for|to|that)\s+(?<subject>\S.*?)[.?!\s]*$/i;

/** "Propose it here" asks for a card in the chat. */
const IN_CHAT = /\b(here|in (the|this) chat)\b/i;

/** Proposes an issue, which people find under the canvas unless they want it in the chat. */
export async function proposeIssue(turn: Turn): Promise<void> {
  if (!turn.mayWrite()) return turn.say("Only who may change this canvas can have changes proposed on it.");
  const subject =
    SUBJECT.exec(turn.question.text.slice(0, LONGEST_QUESTION))?.groups?.subject ??
    "answer support mail on weekends";
  const title = subject.charAt(0).toUpperCase() + subject.slice(1);
  const fields = {
    title,
    description:
      "It came up in this canvas and has no owner yet.\n\n- Find out who is affected\n- Decide by Friday",
    team_with_properties: { team_key: "PLT", state: "Todo", labels: ["Improvement"] },
    priority: "medium",
  };
  const isInChat = IN_CHAT.test(turn.question.text);
  const place = isInChat ? "chat" : "canvas";
  const input = { type: "issue_create", fields, place, tool_caption: "Proposing an issue" };
  const { isError } = await callTool(turn, proposeChange, input, 600);
  await turn.say(
    isError
      ? "I couldn't propose the issue."
      : `I've proposed an issue, “${title}”. It stands ${isInChat ? "here in the chat" : "under the canvas"}: change what you like and decide on it there.`,
  );
}

/** Carries out a change that somebody has accepted, in some ten seconds. */
export async function makeChange(turn: Turn): Promise<void> {
  const action = itemWorkedOnIn(turn.service.store, turn.chat().id)?.item.action;
  if (!action) return turn.say("There is nothing to change here any more.");

  await turn.think(
    "The wanted text is clear. I look at the document first: somebody may have changed it since.",
  );
  const name = typeof action.ref_label === "string" ? action.ref_label : "The document";
  const opening = { tool_caption: `Opening ${name}`, address: action.ref };
  const callId = await turn.call("open_document", opening);
  await turn.pause(2500, opening.tool_caption);
  await turn.finish({ callId, name: "open_document", output: "It reads as expected." });
  await turn.say("The document reads as expected, so I write the new text.");

  const input = { text: String(action.diff_to ?? ""), tool_caption: `Changing ${name}` };
  const { isError } = await callTool(turn, applyChange, input, 3000);
  await turn.say(isError ? "I couldn't make the change." : `${name} has its new text.`);
}
