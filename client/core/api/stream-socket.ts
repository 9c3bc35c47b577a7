import type { StreamClientMessage, StreamServerMessage } from "@/api/types";
import { onSessionChange } from "@/client/core/session/session-change";
import { env } from "@/shared/env/page-env";

/** Before each piece of a body stands the number of its stream. */
const NUMBER_BYTES = 4;

interface StreamSocket {
  /** Whether it got through to the service. */
  readonly isOpen: Promise<boolean>;
  fetch(request: Request): Promise<Response>;
  /** Breaks its streams off; whoever still needs one asks for it again. */
  close(): void;
}

interface OpenStream {
  answer(status: number, headers: Record<string, string>): void;
  receive(piece: Uint8Array): void;
  end(): void;
  fail(error: unknown): void;
}

/** The window's one socket for event streams. */
let current: StreamSocket | undefined;
/** Where no socket gets through at all, each stream has a request of its own. */
let hasEverOpened = false;

onSessionChange(() => current?.close());

/**
 * Answers a request for an event stream as `fetch` does, over one socket for all streams of the window: a browser opens
 * only six connections to a service without encryption, for all its tabs together.
 */
export async function fetchStream(request: Request): Promise<Response> {
  const known = current;
  const socket = known ?? connect();
  current = socket;
  const isOpen = await socket.isOpen;
  request.signal.throwIfAborted();
  if (!isOpen) {
    if (hasEverOpened) throw networkError();
    return fetch(request);
  }
  hasEverOpened = true;
  const response = await socket.fetch(request);
  if (response.status !== 401 || socket !== known) return response;
  // It carries the cookie with which it was opened, and the browser may have a newer one.
  socket.close();
  return fetchStream(request);
}

function connect(): StreamSocket {
  const socket = new WebSocket(`${env.KORVEL_SERVER_WS_BASE_URL}/api/streams/ws`);
  socket.binaryType = "arraybuffer";
  const streams = new Map<number, OpenStream>();
  let count = 0;

  const send = (message: StreamClientMessage) => {
    if (socket.readyState === WebSocket.OPEN) socket.send(JSON.stringify(message));
  };

  const hear = (message: StreamServerMessage) => {
    const stream = streams.get(message.id);
    if (message.type === "answer") return stream?.answer(message.status, message.headers);
    streams.delete(message.id);
    if (message.type === "end") stream?.end();
    else stream?.fail(networkError());
  };

  socket.onmessage = ({ data }: MessageEvent<string | ArrayBuffer>) => {
    if (typeof data === "string") hear(JSON.parse(data));
    else streams.get(new DataView(data).getUint32(0))?.receive(new Uint8Array(data, NUMBER_BYTES));
  };

  const breakOff = () => {
    if (current === opened) current = undefined;
    for (const stream of streams.values()) stream.fail(networkError());
    streams.clear();
  };

  const opened: StreamSocket = {
    isOpen: new Promise((resolve) => {
      socket.onopen = () => resolve(true);
      socket.onclose = () => {
        resolve(false);
        breakOff();
      };
    }),

    fetch: (request) =>
      new Promise((resolve, reject) => {
        const { signal, headers } = request;
        const { pathname, search } = new URL(request.url);
        const id = count++;
        const leave = () => {
          if (streams.delete(id)) send({ type: "close", id });
        };
        signal.addEventListener("abort", () => {
          streams.get(id)?.fail(signal.reason);
          leave();
        });
        if (socket.readyState !== WebSocket.OPEN) throw networkError();
        streams.set(id, openStream(request, { resolve, reject, leave }));
        send({ type: "open", id, address: pathname + search, headers: Object.fromEntries(headers) });
      }),

    close() {
      socket.close();
      // The browser tells of it once the service has answered.
      breakOff();
    },
  };
  return opened;
}

interface Asker {
  readonly resolve: (response: Response) => void;
  readonly reject: (error: unknown) => void;
  /** Tells the service that nobody reads on. */
  readonly leave: () => void;
}

function openStream({ url }: Request, { resolve, reject, leave }: Asker): OpenStream {
  let body: ReadableStreamDefaultController<Uint8Array> | undefined;
  return {
    answer(status, headers) {
      const pieces = new ReadableStream<Uint8Array>({
        start(controller) {
          body = controller;
        },
        cancel: leave,
      });
      const response = new Response(pieces, { status, headers });
      resolve(Object.defineProperty(response, "url", { value: url }));
    },
    receive: (piece) => body?.enqueue(piece),
    end: () => body?.close(),
    fail(error) {
      reject(error);
      body?.error(error);
    },
  };
}

/** As `fetch` fails. */
function networkError(): TypeError {
  return new TypeError("network error");
}
