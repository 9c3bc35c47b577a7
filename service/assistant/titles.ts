import { parseMentionTokens } from "@/shared/mentions/mention-tokens";
import { firstHeading } from "../documents/document-text";
import { canvases, MAX_TITLE_LENGTH } from "../records/canvases";
import { chats } from "../records/chats";
import { people } from "../records/people";
import { canWriteFor } from "../rights/chats";
import type { Turn } from "./turn";

const MAX_WORDS = 6;
const MAX_LENGTH = 48;
/** Enough for the first words, whatever their addresses. */
const READ_AHEAD = 2000;
/** Words that promise another. */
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

/** Without the beginning of the next one. One or two words alone, such as "Hello!", say too little. */
function firstSentence(words: readonly string[]): readonly string[] {
  const end = words.findIndex((word, index) => index >= 2 && /[?!]$/.test(word));
  return end < 0 ? words : words.slice(0, end + 1);
}

/** The first words of a question, without its markup and the signs of mentions. */
export function titleOf(question: string): string {
  const text = parseMentionTokens(question)
    .map((piece) => (typeof piece === "string" ? piece : piece.fallbackLabel))
    .join("")
    .trimStart()
    .slice(0, READ_AHEAD);
  // Chats that begin on a page start with a link to it: what is asked says more.
  const asked = text.replace(FIRST_LINK, "").trim() || text;
  const words = asked
    .replace(LINKS, "$1")
    .replace(/<\/?[a-z][^<>]*>/gi, "")
    .replace(/[*_`#>[\]/]/g, " ")
    .trim()
    .split(/\s+/, MAX_WORDS + 1);
  const start = firstSentence(words.slice(0, MAX_WORDS)).join(" ").slice(0, MAX_LENGTH);
  const title = (words.length > MAX_WORDS ? start.replace(LOOSE_END, "") : start).replace(/[.,;:?!…]+$/, "");
  return title.charAt(0).toUpperCase() + title.slice(1);
}
