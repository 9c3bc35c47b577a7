/*
 * Puts a file into the chat, either from a text in the call or from a path in the sandbox. Both
 * ways meet in the same size check and the same cleaning of the name before makeFile. A sandbox
 * file travels as base64 through a command's standard output, since that arrives as text.
 */
import { basename } from "node:path";
import { z } from "zod";
import { MAX_FILE_SIZE_BYTES } from "@/shared/files/size-limit";
import { ServiceError } from "../../contract/service-error";
import { canWriteFor, chatForCommands } from "../../rights/chats";
import { makeFile } from "../make-file";
import { defineTool, type ToolCall } from "./tool";

export const createFile = defineTool({
  name: "create_file",
  description:
    "Gives people a file in this chat: a text that you write, or what a command has made in the sandbox, such as a chart.",
  input: z.object({
    filename: z.string().min(1).max(200).describe("With its ending, such as teams.csv"),
    content: z.string().optional().describe("The text of the file"),
    from_sandbox: z.string().optional().describe("Instead of a text, the path of a file there"),
  }),
  changes: "other things",
  async run({ filename, content, from_sandbox }, call) {
    // True if both are given or neither is. An empty content counts as given and makes an empty
    // file.
    if ((content === undefined) === (from_sandbox === undefined)) {
      return { output: "Give either the content or a path in the sandbox.", isError: true };
    }
    const bytes = from_sandbox === undefined ? (content ?? "") : await readFromSandbox(from_sandbox, call);
    // Counts bytes, not characters: “é” in a text counts as two.
    if (Buffer.byteLength(bytes) > MAX_FILE_SIZE_BYTES) throw new ServiceError(413, "The file is too large.");
    // Leaves the last part of a path: “C:\a\b.csv” becomes “b.csv”. A name such as “/” leaves
    // nothing and becomes “file.txt”.
    const name = basename(filename.replaceAll("\\", "/")) || "file.txt";
    makeFile(call.turn, "file_created", name, bytes);
    return { output: `People see ${name} in the chat now.` };
  },
});

/**
 * Reads a file by a command in the sandbox, which sees no more than others there: a link in the folder may lead
 * anywhere.
 */
async function readFromSandbox(path: string, { service, chat, asker, signal }: ToolCall): Promise<Buffer> {
  // The tool is also offered where the sandbox isn't allowed, because a text needs none, so the
  // right is checked here.
  if (!canWriteFor(service.store, asker, chat))
    throw new ServiceError(403, "The sandbox can't be used here.");
  chatForCommands(service.store, asker, chat.id);
  const pieces: string[] = [];
  // Keeps the shell from reading anything in the path: “it's” becomes 'it'\''s'.
  const quoted = `'${path.replaceAll("'", "'\\''")}'`;
  // One byte above the limit is read, so that a file that is too large fails the size check
  // instead of arriving cut. The exit code is that of head; the pipe's own would be that of
  // base64, which succeeds on empty input too.
  const line = `head -c ${MAX_FILE_SIZE_BYTES + 1} -- ${quoted} | base64 -w0; exit \${PIPESTATUS[0]}`;
  const exitCode = await new Promise<number | null>((resolve, reject) => {
    const listener = {
      onOutput: (text: string, stream: string) => void (stream === "stdout" && pieces.push(text)),
      onEnd: (end: { exitCode: number | null }) => resolve(end.exitCode),
    };
    service.runCommand({ chat, person: asker, line, listener }).then((running) => {
      signal.addEventListener("abort", running.end, { once: true });
      // If the abort came before the listener was added, no event follows.
      if (signal.aborted) running.end();
    }, reject);
  });
  // Comes before the exit code, or an aborted read would be reported as a file that can't be read.
  signal.throwIfAborted();
  if (exitCode !== 0) throw new ServiceError(404, `${path} can't be read in the sandbox.`);
  return Buffer.from(pieces.join(""), "base64");
}
