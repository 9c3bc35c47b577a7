/** A stream whose events the test sends, in pieces as they may come over the wire. */
export function liveStream() {
  let controller: ReadableStreamDefaultController<Uint8Array>;
  const body = new ReadableStream<Uint8Array>({
    start: (started) => {
      controller = started;
    },
  });
  const send = (text: string) => controller.enqueue(new TextEncoder().encode(text));
  return {
    answer: () => new Response(body),
    send,
    /** Sends one event with its data as JSON. */
    tell: (event: string, data: unknown = {}) => send(`event: ${event}\ndata: ${JSON.stringify(data)}\n\n`),
    end: () => controller.close(),
    breakOff: () => controller.error(new TypeError("network error")),
  };
}

/** A stream for every connection, the newest last. */
export function liveStreams() {
  const streams: ReturnType<typeof liveStream>[] = [];
  return {
    answer: () => {
      const stream = liveStream();
      streams.push(stream);
      return stream.answer();
    },
    count: () => streams.length,
    newest: () => {
      const stream = streams.at(-1);
      if (!stream) throw new Error("Nobody has connected yet");
      return stream;
    },
  };
}
