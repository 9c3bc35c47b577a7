/*
 * Plays the speech-to-text service for tests on a local WebSocket server. `startSpeechProvider`
 * hands out a grant that points to the server and records each connection with its messages, and a
 * test answers through `say`, usually with what `resultsMessage` builds. Call `stop` when done, or
 * the server stays open.
 */
import { once } from "node:events";
import type { IncomingMessage } from "node:http";
import type { AddressInfo } from "node:net";
import { type WebSocket, WebSocketServer } from "ws";
import type { SpeechAccessGrant } from "@/api/types";

/** A client's connection, as the speech-to-text service sees it. */
export interface ProviderConnection {
  readonly parameters: URLSearchParams;
  /** The types of the messages so far; "sound" for samples. */
  readonly heard: string[];
  readonly socket: WebSocket;
  say(message: object): void;
}

/** A speech-to-text service for tests, which says what it is told to. */
export async function startSpeechProvider({ token = "grant", closesWhenAsked = true } = {}) {
  // Port 0 lets the system choose a free one, so several providers can run side by side. The real
  // number is read from `address()` once the server listens.
  const server = new WebSocketServer({
    port: 0,
    host: "127.0.0.1",
    path: "/v1/listen",
    // The grant's token is "grant", so the default lets the client in, and any other `token` makes
    // the server refuse its handshake.
    verifyClient: ({ req }: { req: IncomingMessage }) => req.headers.authorization === `Bearer ${token}`,
  });
  await once(server, "listening");
  const connections: ProviderConnection[] = [];
  server.on("connection", (socket, request) => {
    const heard: string[] = [];
    socket.on("message", (data, isBinary) => {
      const type = isBinary ? "sound" : JSON.parse(data.toString()).type;
      heard.push(type);
      // With `closesWhenAsked` off, the socket stays open after the request, and the client has to
      // cope with a service that doesn't close.
      if (type === "CloseStream" && closesWhenAsked) socket.close(1000);
    });
    connections.push({
      parameters: new URL(request.url ?? "", "http://provider").searchParams,
      heard,
      socket,
      say: (message) => socket.send(JSON.stringify(message)),
    });
  });
  const base_url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const grant: SpeechAccessGrant = { access_token: "grant", base_url, eu_base_url: base_url };
  return {
    grant,
    connections,
    async stop() {
      // Closing the server doesn't end connections that are still open, and the wait for "close"
      // would last as long as they do.
      for (const client of server.clients) client.terminate();
      server.close();
      await once(server, "close");
    },
  };
}

interface SpokenWord {
  readonly text: string;
  readonly start: number;
  readonly end: number;
  readonly speaker?: number;
  readonly confidence?: number;
}

/** What the service says of words that it heard. */
export function resultsMessage(words: readonly SpokenWord[], state: object = {}) {
  return {
    type: "Results",
    channel_index: [0, 1],
    is_final: false,
    speech_final: false,
    channel: {
      alternatives: [
        {
          transcript: words.map(({ text }) => text).join(" "),
          confidence: 0.9,
          words: words.map(({ text, confidence = 0.9, ...word }) => ({
            word: text.toLowerCase(),
            punctuated_word: text,
            confidence,
            ...word,
          })),
        },
      ],
    },
    metadata: { model_info: { name: "nova-3", version: "7" }, model_uuid: "model" },
    ...state,
  };
}
