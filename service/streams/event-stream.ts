export interface StreamEvent {
  readonly id?: string;
  readonly event?: string;
  /** A text travels as it stands, anything else as JSON. */
  readonly data?: unknown;
}

export interface EventStream {
  send(event: StreamEvent): void;
  /** Ends the stream, after one last event if there is one; what is sent afterwards is dropped. */
  close(last?: StreamEvent): void;
}

/** Keeps idle connections open on their way through proxies, and tells a dead one from a quiet one. */
const HEARTBEAT_MS = 15_000;

/**
 * So much waits for a reader who is behind, beside what there was to tell at the beginning. Then the stream ends, and
 * the client goes on where it stopped.
 */
const MAX_WAITING_BYTES = 16 * 1024 * 1024;

const encoder = new TextEncoder();
/** The first bytes tell the client that the stream is open. */
const OPEN = encoder.encode(": open\n\n");
const STILL_HERE = encoder.encode(": still here\n\n");

/** The data text that tells a client that a stream has nothing more to come. */
export const STREAM_END = "[DONE]";

/**
 * A server-sent event stream as an operation's answer. `start` begins to send and answers what ends it, which
 * runs once, when either side closes.
 */
export function eventStream(
  start: (stream: EventStream) => undefined | (() => void),
  headers = new Headers(),
): Response {
  let finish = () => {};
  const source: UnderlyingDefaultSource<Uint8Array> = {
    start(controller) {
      let isOpen = true;
      let cleanUp: undefined | (() => void);
      /** Nobody can read before everything is written with which the stream begins. */
      let beginning = Number.POSITIVE_INFINITY;
      const write = (bytes: Uint8Array) => {
        if (isOpen) controller.enqueue(bytes);
      };
      const heartbeat = setInterval(() => write(STILL_HERE), HEARTBEAT_MS);
      finish = () => {
        isOpen = false;
        clearInterval(heartbeat);
        cleanUp?.();
        cleanUp = undefined;
      };
      const close = (last?: StreamEvent) => {
        if (!isOpen) return;
        if (last) write(eventBytes(last));
        finish();
        controller.close();
      };
      const send = (event: StreamEvent) => {
        write(eventBytes(event));
        if ((controller.desiredSize ?? 0) + beginning <= 0) close();
      };
      write(OPEN);
      try {
        cleanUp = start({ send, close });
      } catch (error) {
        finish();
        throw error;
      }
      beginning = MAX_WAITING_BYTES - (controller.desiredSize ?? 0);
      // Closed while starting, before there was anything to clean up.
      if (!isOpen) cleanUp?.();
    },
    cancel: () => finish(),
  };
  const body = new ReadableStream(
    source,
    new ByteLengthQueuingStrategy({ highWaterMark: MAX_WAITING_BYTES }),
  );
  headers.set("content-type", "text/event-stream; charset=utf-8");
  headers.set("x-accel-buffering", "no");
  return new Response(body, { headers });
}

function eventText({ id, event, data = {} }: StreamEvent): string {
  const text = typeof data === "string" ? data : JSON.stringify(data);
  const lines = text.split("\n").map((line) => `data: ${line}\n`);
  return `${id ? `id: ${id}\n` : ""}${event ? `event: ${event}\n` : ""}${lines.join("")}\n`;
}

/** Shorter ones are written sooner than they are compared. */
const LONG_EVENT_BYTES = 10_000;
let lastLong: { readonly event: StreamEvent; readonly bytes: Uint8Array } | undefined;

/** Everybody who follows a chat is told the same: a long message is written once for all of them. */
function eventBytes(event: StreamEvent): Uint8Array {
  const before = lastLong?.event;
  const isSame = before?.data === event.data && before?.id === event.id && before?.event === event.event;
  if (lastLong && isSame) return lastLong.bytes;
  const bytes = encoder.encode(eventText(event));
  if (bytes.length > LONG_EVENT_BYTES) lastLong = { event, bytes };
  return bytes;
}
