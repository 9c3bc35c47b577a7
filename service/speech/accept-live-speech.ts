/*
 * Takes sound over WebSockets and sends back what a live transcript makes of it. Each upgrade
 * request is checked for an outage, its path and host, its speaker and its parameters before it
 * becomes a socket. From then on `listenLive` keeps the state of that one connection: its
 * transcript, leftover bytes, duration and timer. Binary messages are sound and text messages are
 * commands.
 */
import type { IncomingMessage, Server } from "node:http";
import type { Duplex } from "node:stream";
import { type RawData, type WebSocket, WebSocketServer } from "ws";
import { z } from "zod";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { isLoopbackHost } from "../gateway/origins";
import { LISTEN_PATH, plainSamples } from "./answer-listen";
import { createLiveTranscript, type LiveSpeech } from "./live-transcript";
import { speakerOf } from "./own-grant";
import { readPlainSamples } from "./read-recording";

/** Several seconds of sound: clients send far less at once. */
const MAX_MESSAGE_BYTES = 1024 * 1024;
/** Who neither speaks nor says that they are still there has gone. */
const PATIENCE_MS = 12_000;
const GONE = 1011;
const SAMPLE_BYTES = 2;

/**
 * Parameters arrive as text, and plain coercion to a boolean would turn "false" into true.
 */
const flag = z.stringbool().default(false);
/**
 * Gives seconds: "300" becomes 0.3. Defaults set after this are in seconds already, so 0.01 stands
 * for 10 ms.
 */
const milliseconds = z.coerce
  .number()
  .min(0)
  .transform((ms) => ms / 1000);

/** The parameters that make a difference here. Those of the provider that don't are let pass. */
const liveQuery = plainSamples
  .extend({
    interim_results: flag,
    endpointing: z
      .literal("false")
      .transform(() => Number.POSITIVE_INFINITY)
      .or(milliseconds)
      .default(0.01),
    utterance_end_ms: milliseconds.nullable().default(null),
    model: z.string().max(100).default("nova-3"),
  })
  .transform(
    (query): LiveSpeech => ({
      sampleRate: query.sample_rate,
      channels: query.channels,
      hasInterimResults: query.interim_results,
      endpointing: query.endpointing,
      utteranceEnd: query.utterance_end_ms,
      model: query.model,
      requestId: createId("req"),
    }),
  );

const clientMessage = z.object({ type: z.enum(["KeepAlive", "Finalize", "CloseStream"]) });

/** Writes down what is spoken over sockets of the second origin. Answers what cuts off those that are open. */
export function acceptLiveSpeech(service: ServiceContext, server: Server): () => void {
  // With `noServer`, nothing is upgraded until the handler below has made its checks and calls
  // `handleUpgrade`.
  const sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_BYTES });
  const cut = () => {
    // Drops the connection at once, where `close` would wait for the client's closing handshake.
    for (const socket of sockets.clients) socket.terminate();
  };
  const endWatching = service.trialDesk.onChange(({ speech_outage }) => {
    if (speech_outage) cut();
  });

  server.on("upgrade", (request: IncomingMessage, connection: Duplex, head: Buffer) => {
    // Whoever asks may hang up before the answer is written.
    connection.on("error", () => connection.destroy());
    // An outage looks like a broken connection: no HTTP status is written.
    if (service.trialDesk.read().speech_outage) return void connection.destroy();
    const [path, query] = (request.url ?? "").split("?", 2);
    // An upgrade brings a bare connection and no response object, so the status line and headers
    // are written by hand.
    const refuse = (status: string) => connection.end(`HTTP/1.1 ${status}\r\nconnection: close\r\n\r\n`);
    if (path !== LISTEN_PATH || !isLoopbackHost(request.headers.host)) return refuse("404 Not Found");
    if (!speakerOf(service, request)) return refuse("401 Unauthorized");
    // Of a parameter that is given twice, the last value counts. Without a query, the schema sees
    // an empty object.
    const speech = liveQuery.safeParse(Object.fromEntries(new URLSearchParams(query)));
    if (!speech.success) return refuse("400 Bad Request");
    sockets.handleUpgrade(request, connection, head, (socket) => listenLive(socket, speech.data));
  });

  return () => {
    endWatching();
    cut();
  };
}

function listenLive(socket: WebSocket, speech: LiveSpeech): void {
  const transcript = createLiveTranscript(speech);
  // Runs from the opening of the socket, so a client that never sends anything is closed too.
  const patience = setTimeout(() => socket.close(GONE, "No sound came for too long"), PATIENCE_MS);
  // One sample for each channel: 4 bytes for two channels.
  const frameBytes = SAMPLE_BYTES * speech.channels;
  /** A message may end in the middle of a sample. */
  let rest: Uint8Array = new Uint8Array();
  // Seconds of sound received, not of time passed: 8,000 samples at a rate of 16,000 add 0.5.
  let duration = 0;

  const tell = (messages: readonly object[]) => {
    // A failure to send goes to the empty callback, as the client may have left in the meantime.
    for (const message of messages) socket.send(JSON.stringify(message), () => {});
  };
  const hear = (sound: Uint8Array) => {
    const bytes = rest.length > 0 ? Buffer.concat([rest, sound]) : sound;
    // Only whole frames are read. With frames of 4 bytes, 3 left over and 10 new ones make 13: 12
    // are read and 1 waits for the next message. Dropping it would shift all later samples.
    const whole = bytes.length - (bytes.length % frameBytes);
    rest = bytes.subarray(whole);
    const { samples } = readPlainSamples(bytes.subarray(0, whole), speech.sampleRate, speech.channels);
    duration += samples.length / speech.sampleRate;
    tell(transcript.hear(samples));
  };
  const obey = (text: string) => {
    const type = readType(text);
    if (type === undefined) return socket.close(GONE, "That is no message");
    if (type === "KeepAlive") return;
    // Reached by "Finalize" and "CloseStream" alike. Outstanding results must go out before the
    // metadata and the close that follow for "CloseStream".
    tell(transcript.finalize());
    if (type === "Finalize") return;
    const { requestId: request_id, channels } = speech;
    tell([{ type: "Metadata", request_id, duration, channels }]);
    socket.close(1000);
  };

  socket.on("message", (data: RawData, isBinary) => {
    // Messages can still arrive once closing has begun; they must neither restart the timer nor be
    // answered.
    if (socket.readyState !== socket.OPEN) return;
    // Any message counts as a sign of life, so "KeepAlive" needs no more than this.
    patience.refresh();
    // `ws` delivers binary messages as a `Buffer` unless its `binaryType` is changed, which the
    // cast relies on.
    if (isBinary) hear(data as Buffer);
    else obey(data.toString());
  });
  // Such as a message that is too long; the socket closes by itself.
  socket.on("error", () => {});
  // A timer left running would hold on to the socket and keep the process alive until it fires.
  socket.on("close", () => clearTimeout(patience));
}

function readType(text: string): z.infer<typeof clientMessage>["type"] | undefined {
  try {
    return clientMessage.parse(JSON.parse(text)).type;
  } catch {
    // Broken JSON and unknown types end alike: `obey` closes the socket.
    return undefined;
  }
}
