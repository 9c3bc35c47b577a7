import { parseMentionTokens } from "@/shared/mentions/mention-tokens";
import { firstHeading } from "../documents/canvas-text";
import { canvases, MAX_TITLE_LENGTH } from "../records/canvases";
import { chats } from "../records/chats";
import { people } from "../records/people";
import { canWriteFor } from "../rights/chats";
import type { Turn } from "./turn";

/** A whole sentence, as a rule. Lists and tabs that are narrower cut it themselves. */
const MAX_LENGTH = 80;
/** Enough for the first sentence, whatever its addresses. */
const READ_AHEAD = 2000;
/** Words after which a title seems cut off, such as "of the". */
const LOOSE_END = /( (a|an|and|at|by|for|from|in|into|of|on|or|our|that|the|to|which|with))+$/i;
const LINKS = /\[((?:\\.|[^\]\\])*)\]\([^)\s]+\)/g;
const FIRST_LINK = new RegExp(`^\\s*${LINKS.source}`);

/**
 * A chat without a name gets one from its first question. The canvas that it began with is called as its text is, else
 * like the chat.
 */
export function nameAfterQuestion(turn: Turn): void {
  const { store } = turn.service;
  const chat = turn.chat();
  const title = titleOf(turn.question.text);
  if (!title || chat.purpose !== "default") return;
  if (!chat.title) {
    chats(store).patch(chat.id, { title });
    turn.tell({ event: "title_generated", data: { chat_id: chat.id, title } });
  }
  const canvas = canvases(store).get(chat.canvas_id);
  if (canvas?.title?.trim() || !canWriteFor(store, people(store).get(turn.question.userId), chat)) return;
  const name =
    firstHeading(turn.service.readCanvas(chat.canvas_id)?.content ?? "")?.slice(0, MAX_TITLE_LENGTH) || title;
  canvases(store).patch(chat.canvas_id, { title: name });
  turn.tell({ event: "title_generated", data: { chat_id: null, title: name } });
}

/** One or two words alone, such as "Hello!", say too little. */
const WORDS_OF_A_TITLE = /\S+\s+\S+\s+\S/;
const FIRST_SENTENCE = /^(?:\S+ ){2,}?\S*(?:[?!]|\.(?= \p{Lu}))(?= )/u;

/** The first sentence of a question, without its markup and the signs of mentions. */
export function titleOf(question: string): string {
  const text = parseMentionTokens(question)
    .map((piece) => (typeof piece === "string" ? piece : piece.fallbackLabel))
    .join("")
    .trimStart()
    .slice(0, READ_AHEAD);
  // Chats that begin on a page start with a link to it: what is asked says more.
  const asked = text.replace(FIRST_LINK, "").trim() || text;
  const [line = ""] = asked.split("\n", 1);
  const words = (WORDS_OF_A_TITLE.test(line) ? line : asked)
    .replace(LINKS, "$1")
    .replace(/<\/?[a-z][^<>]*>/gi, "")
    .replace(/[*_`#>[\]/]/g, " ")
    .trim()
    .replace(/\s+/g, " ");
  const sentence = FIRST_SENTENCE.exec(words)?.[0] ?? words;
  const title = sentence.length > MAX_LENGTH ? shortened(sentence) : sentence.replace(/[.,;:?!…]+$/, "");
  return title.charAt(0).toUpperCase() + title.slice(1);
}

function shortened(sentence: string): string {
  const words = sentence.slice(0, MAX_LENGTH).replace(/\s\S*$/, "");
  return `${words.replace(LOOSE_END, "").replace(/[.,;:?!…]+$/, "")}…`;
}
