/*
 * Finds a stored file by id or name, turns its bytes into text and hands that on as material.
 * Finding and reading are apart, because `skill_load` finds its files in its own way and shares
 * only the reading.
 */
import { readFile as readBytes } from "node:fs/promises";
import { z } from "zod";
import { notFound } from "../../contract/service-error";
import { fileText } from "../../files/file-text";
import { filePath, type StoredFile } from "../../files/files";
import { attachmentsOf } from "../../records/canvas-attachments";
import { filesOfChats } from "../../records/chat-files";
import { chatsBeside } from "../../rights/chats";
import { fileFor } from "../../rights/files";
import { excerpt, FROM_LINE } from "./excerpt";
import { asMaterial } from "./material";
import { defineTool, type ToolAnswer, type ToolCall, type ToolPlace } from "./tool";

/**
 * 64 × 1,048,576 = 67,108,864 bytes. A file of just that size is still read; a larger one is never
 * loaded into memory.
 */
const MAX_BYTES = 64 * 2 ** 20;

export const readFile = defineTool({
  name: "read_file",
  description:
    "Reads the words of a file that was put into the chat or beside the canvas: texts, PDF, and documents, slides and tables of office programs.",
  input: z.object({
    file: z.string().min(1).describe("Its id, such as file_…, or its name"),
    from_line: FROM_LINE,
  }),
  changes: "nothing",
  async run({ file: named, from_line }, call) {
    return readWords(call, findFile(call, named), from_line);
  },
});

/**
 * Asks for no rights itself: callers pass what `fileFor` gave them for the asker.
 */
export async function readWords(
  { service, signal }: Pick<ToolCall, "service" | "signal">,
  file: StoredFile,
  fromLine?: number,
): Promise<ToolAnswer> {
  const { filename, content_type, size } = file;
  const text =
    size <= MAX_BYTES
      ? await fileText(await readBytes(filePath(service, file)), filename, signal)
      : undefined;
  // Reached both by files over the limit and by those in which `fileText` finds no words.
  if (text === undefined) {
    const output = `${filename} holds no words that could be read (${content_type}, ${size} bytes).`;
    return { output, isError: true };
  }
  return { output: asMaterial(`${filename}, ${file.id}`, excerpt(text, fromLine)) };
}

function findFile({ service: { store }, asker, chat }: ToolPlace, named: string): StoredFile {
  // Takes the id out of a longer text too, such as a link.
  const [id] = /\bfile_\w+/.exec(named) ?? [];
  if (id) return fileFor(store, asker, id);
  const inChats = filesOfChats(store, [chat, ...chatsBeside(store, chat.canvas_id, asker)]);
  // Attachments without a file, such as the apps that `save_app` attaches, can't be read here.
  const attached = attachmentsOf(store, chat.canvas_id).flatMap(({ name, file_id }) =>
    file_id ? [{ name, id: file_id }] : [],
  );
  const known = [...attached, ...inChats.map((file) => ({ name: file.filename, id: file.id }))];
  // The last match wins, and files of chats stand after attachments: if both have a “plan.pdf”,
  // the chat's is taken.
  const found = known.findLast(({ name }) => name.toLowerCase() === named.trim().toLowerCase());
  if (!found) throw notFound("File");
  // A name leads through the same check as an id.
  return fileFor(store, asker, found.id);
}
