/*
 * Searches canvases and chats together and answers the best passages as one piece of material.
 * Each text is wrapped in a function, a look, which checks rights and gathers the text only when
 * it is called. `findPassages` gets all looks with the query and the turn's signal, and what it
 * finds is also shown to people in the chat.
 */
import { z } from "zod";
import { canvases } from "../../records/canvases";
import { entriesOf, isMessage, textOf } from "../../records/chat-log";
import { chats } from "../../records/chats";
import { canOpenChat } from "../../rights/chats";
import { canvasLooks, findPassages, type Look } from "../find-passages";
import { canvasAddress, showFound } from "./canvas-address";
import { asMaterial } from "./material";
import { defineTool, type ToolCall } from "./tool";

/** Only that many chats are searched: what was said long before is in a canvas by now, or forgotten. */
const LATEST_CHATS = 500;

export const search = defineTool({
  name: "search",
  description:
    "Searches the titles and texts of all canvases and the latest chats that the person may open. Answers passages with their addresses; read_canvas reads the rest.",
  input: z.object({
    query: z.string().min(1).max(300).describe("A few words that would stand there, not a question"),
  }),
  changes: "nothing",
  async run({ query }, call) {
    const looks = [...canvasLooks(call.service, call.asker), ...chatLooks(call)];
    const best = await findPassages(query, looks, call.signal);
    for (const { kind, name, address } of best) showFound(call, kind, name, address);
    // Not an error: the search worked, and the model is told what to try next.
    if (best.length === 0) return { output: "Nothing was found. Try other words, or fewer." };
    const list = best.map((one) => `${one.kind} “${one.name}” (${one.address})\n${one.passage}`);
    return { output: asMaterial("search", list.join("\n\n")) };
  },
});

/**
 * Leaves out the chat that asks, which would find its own question, and chats with a parent, such
 * as those of subagents.
 */
function chatLooks(call: ToolCall): Look[] {
  const { store } = call.service;
  return chats(store)
    .listNewest(LATEST_CHATS, ({ id, parent_chat_id }) => parent_chat_id === null && id !== call.chat.id)
    .map((chat) => () => {
      // A chat that the asker may not open gives undefined, before its entries are read.
      if (!canOpenChat(store, call.asker, chat)) return undefined;
      const messages = entriesOf(store, chat.id).filter(isMessage);
      const text = messages.map(({ content }) => textOf(content)).join("\n");
      // An empty title counts as none: then the canvas lends its title, if it is still there.
      const name = chat.title || canvases(store).get(chat.canvas_id)?.title || "Untitled";
      const address = canvasAddress(call, chat.canvas_id, chat.id);
      return { kind: "chat", name, address, date: chat.created_at, text };
    });
}
