/*
 * Makes the text of a proposed change longer or shorter. The proposal is the one attached to the
 * latest user message, the text is its first filled field in the order of TEXTS, and the result
 * goes back through proposeChange under the proposal's own id. The new text comes from simple
 * rules: a fixed paragraph is added, or the first sentence is kept. Choosing a script and running
 * it use the same lookup, so they agree on whether a proposal is attached.
 */
import type { ActionItemAction } from "@/api/types";
import { canvases } from "../../records/canvases";
import { entriesOf, isMessage } from "../../records/chat-log";
import { proposeChange } from "../tools/propose-change";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** The paths at which proposed changes have the text that people read, the longest first. */
const TEXTS = [
  "content",
  "body",
  "description",
  "prompt",
  "message",
  "instructions",
  "comment",
  "review_message",
  "pr_description",
  "task",
  "diff_to",
  "new_str",
  "notes",
  "reason",
] as const;

/**
 * In characters. A first paragraph below this counts as a greeting if more follows: "Hello Ana,"
 * has 10.
 */
const LONGEST_GREETING = 30;
/**
 * The lookbehind leaves the punctuation with its sentence: "We open. Come early." splits into "We
 * open." and "Come early."
 */
const SENTENCE_END = /(?<=[.!?])\s+/;

/** Writes the text of the attached proposal anew, longer or shorter. */
export async function changeLength(turn: Turn): Promise<void> {
  const proposal = attachedProposal(turn);
  if (!proposal) return turn.say("Attach a proposed change, and I'll write it longer or shorter.");
  if (!turn.mayWrite()) return turn.say("Only who may change this canvas can have its proposals changed.");
  const { id, action } = proposal;
  // Fields that are missing, empty or not a string are passed over, so a proposal with an empty
  // content and a filled body has its body changed.
  const field = TEXTS.find((name) => typeof action[name] === "string" && action[name] !== "");
  if (!field) return turn.say("There is no text in this proposal that could be longer or shorter.");

  const text = String(action[field]);
  const isLonger = /\bexpand\b/i.test(turn.question.text);
  const written = isLonger ? longer(text, titleBeside(turn)) : shorter(text);
  // Only shortening can end here, since longer always adds a paragraph.
  if (written === text) return turn.say("It says all it has to say in one sentence already.");
  const tool_caption = isLonger ? "Writing more" : "Writing less";
  const input = { type: action.type, fields: { [field]: written }, proposal_id: id, tool_caption };
  const { isError, output } = await callTool(turn, proposeChange, input, 600);
  if (isError) return turn.say(`I couldn't change the proposal. ${output}`);
  await turn.say(isLonger ? "I've written more into the proposal." : "I've shortened the proposal.");
}

export function hasAttachedProposal(turn: Turn): boolean {
  return attachedProposal(turn) !== undefined;
}

function attachedProposal(
  turn: Turn,
): { readonly id: string; readonly action: ActionItemAction } | undefined {
  // Only the latest user message counts. A proposal attached to an earlier one is not picked up
  // again.
  const asked = entriesOf(turn.service.store, turn.chat().id)
    .filter(isMessage)
    .findLast(({ role }) => role === "user");
  const attached = asked?.content.find((block) => block.type === "action_item");
  const record = turn.service.readActionItem(attached?.action_item_id ?? "");
  // A proposal from another canvas is treated as if none were attached, because the right to write
  // is checked for this chat's canvas.
  return record?.canvas_id === turn.chat().canvas_id ? record.item : undefined;
}

function titleBeside({ service, chat }: Turn): string {
  // An empty title falls back too, which ?? would let through.
  return canvases(service.store).get(chat().canvas_id)?.title || "this canvas";
}

function longer(text: string, title: string): string {
  return `${text.trimEnd()}\n\nIt came up in “${title}”, where everything behind it can be read. Whoever sees something missing says so there by Friday; after that it goes on as written here.`;
}

/** The first sentence of a text, below its greeting where there is one. */
function shorter(text: string): string {
  // Paragraphs are split at blank lines, even if these hold spaces. "Hi Ana,", a blank line and
  // "We open Friday. Bring cake." become "Hi Ana,", a blank line and "We open Friday."
  const [first = "", ...others] = text.trim().split(/\n\s*\n/);
  const isGreeting = first.length < LONGEST_GREETING && others.length > 0;
  const [sentence = ""] = (isGreeting ? (others[0] ?? "") : first).split(SENTENCE_END);
  return isGreeting ? `${first}\n\n${sentence}` : sentence;
}
