import { parseMentionTokens } from "@/shared/mentions/mention-tokens";
import { canvases } from "../records/canvases";
import { chats } from "../records/chats";
import { people } from "../records/people";
import { canWriteFor } from "../rights/chats";
import type { Turn } from "./turn";

const MAX_WORDS = 6;
const MAX_LENGTH = 48;

/** A chat without a name gets one from its first question, and so does the canvas that it began with. */
export function nameAfterQuestion(turn: Turn): void {
  const { store } = turn.service;
  const chat = turn.chat();
  const title = titleOf(turn.question.text);
  if (!title || chat.purpose !== "default") return;
  if (!chat.title) {
    chats(store).patch(chat.id, { title });
    turn.tell({ event: "title_generated", data: { chat_id: chat.id, title } });
  }
  const isNamed = Boolean(canvases(store).get(chat.canvas_id)?.title?.trim());
  if (!isNamed && canWriteFor(store, people(store).get(turn.question.userId), chat)) {
    canvases(store).patch(chat.canvas_id, { title });
    turn.tell({ event: "title_generated", data: { chat_id: null, title } });
  }
}

/** The first words of a question, without its signs and mentions. */
export function titleOf(question: string): string {
  const text = parseMentionTokens(question)
    .map((piece) => (typeof piece === "string" ? piece : piece.fallbackLabel))
    .join("");
  const words = text
    .replace(/[*_`#>[\]/]/g, " ")
    .trim()
    .split(/\s+/, MAX_WORDS);
  const title = words
    .join(" ")
    .slice(0, MAX_LENGTH)
    .replace(/[.,;:?!…]+$/, "");
  return title.charAt(0).toUpperCase() + title.slice(1);
}
