import { open } from "node:fs/promises";
import type { OutgoingHttpHeaders, ServerResponse } from "node:http";
import { pipeline } from "node:stream/promises";

interface FileAnswer {
  readonly status: number;
  readonly headers: OutgoingHttpHeaders;
  /** The first and the last byte of the part that was asked for. */
  readonly range?: { readonly start: number; readonly end: number };
}

/** Answers with a file's bytes. The file is opened before anything is promised: one that is gone is a plain 404. */
export async function answerWithFile(
  response: ServerResponse,
  path: string,
  { status, headers, range }: FileAnswer,
): Promise<void> {
  const file = await open(path).catch(() => undefined);
  if (!file) {
    response.writeHead(404).end();
    return;
  }
  const bytes = file.createReadStream(range);
  try {
    response.writeHead(status, headers);
    await pipeline(bytes, response);
  } catch (error) {
    bytes.destroy();
    // Whoever asked may leave in the middle.
    if ((error as NodeJS.ErrnoException).code !== "ERR_STREAM_PREMATURE_CLOSE") throw error;
  }
}
