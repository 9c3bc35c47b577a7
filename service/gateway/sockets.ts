import type { IncomingMessage, Server } from "node:http";
import type { Duplex } from "node:stream";
import { type WebSocket, WebSocketServer } from "ws";
import type { ServiceContext } from "../context";
import type { DocumentServer } from "../documents/document-server";
import type { Sandboxes } from "../sandbox/sandboxes";
import { type AnswerStream, serveStreams } from "../streams/serve-streams";
import type { Outage } from "../trial-desk/outage";
import { findClientSession } from "./client-session";
import { openTerminal } from "./open-terminal";
import { isClientOrigin, isLoopbackHost } from "./origins";

/** By this protocol open pages hear of changed sources; their own server accepts it. */
const SOURCE_CHANGES = /^vite-/;

/** What somebody wrote without a connection comes in one message, and so does a whole document. */
const LONGEST_EDIT_BYTES = 16 * 1024 * 1024;
/** Windows ask for streams, and type into terminals, in a few hundred bytes; long pastes come in pieces. */
const LONGEST_MESSAGE_BYTES = 64 * 1024;

const DOCUMENTS = /^\/ws\/?$/;
const STREAMS = "/api/streams/ws";
/** An id as it stands: those of chats hold nothing that addresses encode. */
const TERMINAL = /^\/api\/terminal\/([^/]+)\/shell\/ws$/;

interface Rooms {
  readonly documents: DocumentServer;
  readonly sandboxes: Sandboxes;
  readonly outage: Outage;
  readonly answerStream: AnswerStream;
}

interface Room {
  readonly sockets: WebSocketServer;
  accept(socket: WebSocket, request: IncomingMessage): void;
}

/** Leads WebSockets to their rooms. Answers what cuts off those that are open. */
export function acceptSockets(service: ServiceContext, server: Server, rooms: Rooms): () => void {
  const { documents, sandboxes, outage, answerStream } = rooms;
  const edits = new WebSocketServer({ noServer: true, maxPayload: LONGEST_EDIT_BYTES });
  const messages = new WebSocketServer({ noServer: true, maxPayload: LONGEST_MESSAGE_BYTES });

  const findRoom = (address = ""): Room | undefined => {
    const path = address.replace(/\?.*/s, "");
    if (DOCUMENTS.test(path)) return { sockets: edits, accept: documents.accept };
    if (path === STREAMS) {
      return {
        sockets: messages,
        accept: (socket, request) => serveStreams(socket, request, answerStream),
      };
    }
    const chatId = TERMINAL.exec(path)?.[1];
    if (!chatId) return undefined;
    return {
      sockets: messages,
      accept(socket, { headers }) {
        const { "sec-websocket-protocol": accessToken, origin, cookie } = headers;
        const session = findClientSession(service, { accessToken, origin, cookie });
        void openTerminal(service, sandboxes, socket, session, chatId);
      },
    };
  };

  server.on("upgrade", (request: IncomingMessage, connection: Duplex, head: Buffer) => {
    // Whoever asks may hang up before the answer is written.
    connection.on("error", () => connection.destroy());
    const { origin, host, "sec-websocket-protocol": protocol = "" } = request.headers;
    if (SOURCE_CHANGES.test(protocol)) return;
    const isAllowed = isLoopbackHost(host) && (origin === undefined || isClientOrigin(service, origin));
    const room = findRoom(request.url);
    if (!isAllowed) connection.end("HTTP/1.1 403 Forbidden\r\n\r\n");
    else if (!room) connection.end("HTTP/1.1 501 Not Implemented\r\n\r\n");
    else if (outage.admits(connection)) {
      room.sockets.handleUpgrade(request, connection, head, (socket) => room.accept(socket, request));
    }
  });

  return () => {
    for (const socket of [...edits.clients, ...messages.clients]) socket.terminate();
  };
}
