import { setImmediate as letOthersIn } from "node:timers/promises";
import { z } from "zod";
import { canvases } from "../../records/canvases";
import { entriesOf, isMessage, textOf } from "../../records/chat-log";
import { chats } from "../../records/chats";
import { plainText, searchWords } from "../../records/search";
import { canOpenChat } from "../../rights/chats";
import { isMember } from "../../rights/levels";
import { canvasAddress, showFound } from "./canvas-address";
import { asMaterial } from "./material";
import { defineTool, type ToolCall } from "./tool";

const MOST_FOUND = 12;
/** What was said long ago is in a canvas by now, or forgotten. */
const LATEST_CHATS = 500;
/** Everybody else is answered in between. */
const STEP_MS = 8;
const AROUND = 160;

interface Found {
  readonly kind: "canvas" | "chat";
  readonly name: string;
  readonly address: string;
  readonly text: string;
  readonly date: string;
  /** Where each of the words stands in the text; -1 where it doesn't. */
  readonly places: readonly number[];
  /** Whether it stands in the name. */
  readonly inName: readonly boolean[];
}

export const search = defineTool({
  name: "search",
  description:
    "Searches the titles and texts of all canvases and the latest chats that the person may open. Answers passages with their addresses; read_canvas reads the rest.",
  input: z.object({
    query: z.string().min(1).max(300).describe("A few words that would stand there, not a question"),
  }),
  changes: "nothing",
  async run({ query }, call) {
    const words = [...new Set(searchWords(query).flatMap((word) => word.split(/[^\p{L}\p{N}]+/u)))].filter(
      Boolean,
    );
    const found: Found[] = [];
    let begun = performance.now();
    for (const look of [...canvasLooks(call, words), ...chatLooks(call, words)]) {
      const one = look();
      if (one) found.push(one);
      if (performance.now() - begun < STEP_MS) continue;
      await letOthersIn(undefined, { signal: call.signal });
      begun = performance.now();
    }
    const best = bestOf(found, words);
    for (const { kind, name, address } of best) showFound(call, kind, name, address);
    if (best.length === 0) return { output: "Nothing was found. Try other words, or fewer." };
    const list = best.map((one) => `${one.kind} “${one.name}” (${one.address})\n${passageOf(one)}`);
    return { output: asMaterial("search", list.join("\n\n")) };
  },
});

function canvasLooks(call: ToolCall, words: readonly string[]): (() => Found | undefined)[] {
  const { store } = call.service;
  return canvases(store)
    .list()
    .map(({ id }) => () => {
      const canvas = canvases(store).get(id);
      if (!canvas || !isMember(store, call.asker, canvas)) return undefined;
      const { title, content, updated_at: date } = canvas;
      const name = title || "Untitled";
      const match = matchIn(content, words, name);
      return (
        match && { kind: "canvas", name, address: canvasAddress(call, id), date, text: content, ...match }
      );
    });
}

function chatLooks(call: ToolCall, words: readonly string[]): (() => Found | undefined)[] {
  const { store } = call.service;
  return chats(store)
    .list()
    .filter(({ id, parent_chat_id }) => parent_chat_id === null && id !== call.chat.id)
    .slice(-LATEST_CHATS)
    .map((chat) => () => {
      if (!canOpenChat(store, call.asker, chat)) return undefined;
      const messages = entriesOf(store, chat.id).filter(isMessage);
      const text = messages.map(({ content }) => textOf(content)).join("\n");
      const name = chat.title || canvases(store).get(chat.canvas_id)?.title || "Untitled";
      const match = matchIn(text, words, name);
      const address = canvasAddress(call, chat.canvas_id, chat.id);
      return match && { kind: "chat", name, address, date: chat.created_at, text, ...match };
    });
}

function matchIn(text: string, words: readonly string[], name: string) {
  const plainName = ` ${plainText(name)}`;
  const plain = ` ${plainText(text)}`;
  const places = words.map((word) => beginsWord(plain, word));
  const inName = words.map((word) => beginsWord(plainName, word) >= 0);
  return [...places.map((place) => place >= 0), ...inName].some(Boolean) ? { places, inName } : undefined;
}

/** A word that stands everywhere says little, and one in the name says more than one in the text. */
function bestOf(found: readonly Found[], words: readonly string[]): Found[] {
  const has = ({ places, inName }: Found, index: number) => (places[index] ?? -1) >= 0 || inName[index];
  const weights = words.map((_, index) => {
    const count = found.filter((one) => has(one, index)).length;
    return Math.log(1 + found.length / (count || 1));
  });
  const scored = found.map((one) => {
    const scores = weights.map((weight, index) =>
      has(one, index) ? weight * (one.inName[index] ? 2 : 1) : 0,
    );
    return { one, score: scores.reduce((sum, score) => sum + score, 0) };
  });
  scored.sort((a, b) => b.score - a.score || b.one.date.localeCompare(a.one.date));
  const enough = (scored[0]?.score ?? 0) / 3;
  return scored
    .filter(({ score }) => score >= enough)
    .slice(0, MOST_FOUND)
    .map(({ one }) => one);
}

function beginsWord(plain: string, word: string): number {
  let place = plain.indexOf(word);
  while (place > 0 && /[\p{L}\p{N}]/u.test(plain[place - 1] ?? "")) place = plain.indexOf(word, place + 1);
  return place;
}

/** Around the place near which most of the words stand. Texts without accents are a few letters shorter at most. */
function passageOf({ text, places }: Found): string {
  const all = places.filter((place) => place >= 0);
  const near = (place: number) => all.filter((other) => Math.abs(other - place) < AROUND).length;
  const [best = 0] = all.toSorted((a, b) => near(b) - near(a) || a - b);
  const start = Math.max(0, best - AROUND);
  const passage = text
    .slice(start, best + 2 * AROUND)
    .replace(/\s+/g, " ")
    .trim();
  return `${start > 0 ? "…" : ""}${passage}${best + 2 * AROUND < text.length ? "…" : ""}`;
}
