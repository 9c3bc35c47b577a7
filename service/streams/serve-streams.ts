import type { IncomingMessage } from "node:http";
import { setImmediate as letOthersIn } from "node:timers/promises";
import type { WebSocket } from "ws";
import { z } from "zod";
import type { StreamClientMessage, StreamOpenMessage, StreamServerMessage } from "@/api/types";
import { parseJson } from "@/shared/plain-values";

/** "break" stands for a connection that was lost. */
export type AnswerStream = (request: Request) => Promise<Response | "break">;

/** Nobody follows so many chats at once. */
const MAX_STREAMS = 200;
/** With so much on its way to a window, the next piece waits. */
const MAX_UNSENT_BYTES = 256 * 1024;

const MISUSED = 1008;

const id = z.number().int().min(0).max(0xffff_ffff);
const clientMessage: z.ZodType<StreamClientMessage> = z.discriminatedUnion("type", [
  z.object({
    type: z.literal("open"),
    id,
    address: z.string().max(8000).startsWith("/api/"),
    headers: z.record(z.string().max(100), z.string().max(8000)),
  }),
  z.object({ type: z.literal("close"), id }),
]);

/** Answers the event streams that a window opens over its one socket, each as if a request had asked for it. */
export function serveStreams(socket: WebSocket, opening: IncomingMessage, answer: AnswerStream): void {
  const endings = new Map<number, () => void>();
  /** A window may ask for all its streams in one breath: others are answered between one and the next. */
  let turn = Promise.resolve();
  const tell = (message: StreamServerMessage) => socket.send(JSON.stringify(message), () => {});

  const serve = async (message: StreamOpenMessage) => {
    const { id } = message;
    const ending = new AbortController();
    endings.set(id, () => ending.abort());
    try {
      turn = turn.then(() => letOthersIn());
      await turn;
      const response = await answer(requestOf(message, opening));
      if (response === "break") return tell({ type: "break", id });
      tell({ type: "answer", id, status: response.status, headers: Object.fromEntries(response.headers) });
      if (response.body) await sendBody(socket, id, response.body, ending.signal);
      tell({ type: "end", id });
    } catch (error) {
      console.error(`A stream of ${message.address.split("?", 1)[0]} failed`, error);
      tell({ type: "break", id });
    } finally {
      endings.delete(id);
    }
  };

  socket.on("error", () => socket.terminate());
  socket.on("close", () => {
    for (const end of endings.values()) end();
  });
  socket.on("message", (data, isBinary) => {
    const message = isBinary ? undefined : clientMessage.safeParse(parseJson(String(data))).data;
    if (message?.type === "close") endings.get(message.id)?.();
    else if (message && !endings.has(message.id) && endings.size < MAX_STREAMS) void serve(message);
    else socket.close(MISUSED);
  });
}

/** Where a page comes from and what cookies it has is the browser's to say, not the page's. */
function requestOf({ address, headers: given }: StreamOpenMessage, { headers }: IncomingMessage): Request {
  const { host, origin, cookie } = headers;
  const all = new Headers(given);
  for (const [name, value] of Object.entries({ origin, cookie })) {
    if (value === undefined) all.delete(name);
    else all.set(name, value);
  }
  return new Request(new URL(address, `http://${host}`), { headers: all });
}

/** What comes at once travels in one frame, and no faster than the window takes it. */
async function sendBody(
  socket: WebSocket,
  id: number,
  body: ReadableStream<Uint8Array>,
  ending: AbortSignal,
): Promise<void> {
  const number = Buffer.alloc(4);
  number.writeUInt32BE(id);
  const reader = body.getReader();
  const cancel = () => void reader.cancel().catch(() => {});
  if (ending.aborted) cancel();
  ending.addEventListener("abort", cancel);

  let pieces: Uint8Array[] = [];
  let isSent = Promise.resolve();
  const flush = () => {
    if (pieces.length === 0) return;
    const frame = Buffer.concat([number, ...pieces]);
    pieces = [];
    isSent = new Promise((resolve) => socket.send(frame, () => resolve()));
  };
  for (;;) {
    const { done, value } = await reader.read();
    if (done) return flush();
    if (pieces.length === 0) setImmediate(flush);
    pieces.push(value);
    if (socket.bufferedAmount > MAX_UNSENT_BYTES) await isSent;
  }
}
