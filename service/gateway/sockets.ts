import type { IncomingMessage, Server } from "node:http";
import type { Duplex } from "node:stream";
import { WebSocketServer } from "ws";
import type { ServiceContext } from "../context";
import type { DocumentServer } from "../documents/document-server";
import type { Outage } from "../trial-desk/outage";
import { isClientOrigin, isLoopbackHost } from "./origins";

/** By this protocol open pages hear of changed sources; their own server accepts it. */
const SOURCE_CHANGES = /^vite-/;

/** What somebody wrote without a connection comes in one message, and so does a whole document. */
const MAX_MESSAGE_BYTES = 16 * 1024 * 1024;

/** Leads WebSockets to their rooms. */
export function acceptSockets(
  service: ServiceContext,
  server: Server,
  documents: DocumentServer,
  outage: Outage,
): void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_BYTES });
  server.on("upgrade", (request: IncomingMessage, connection: Duplex, head: Buffer) => {
    // Whoever asks may hang up before the answer is written.
    connection.on("error", () => connection.destroy());
    const { origin, host, "sec-websocket-protocol": protocol = "" } = request.headers;
    if (SOURCE_CHANGES.test(protocol)) return;
    const isAllowed = isLoopbackHost(host) && (origin === undefined || isClientOrigin(service, origin));
    const isDocuments = /^\/ws\/?(\?|$)/.test(request.url ?? "");
    if (!isAllowed) connection.end("HTTP/1.1 403 Forbidden\r\n\r\n");
    else if (!isDocuments) connection.end("HTTP/1.1 501 Not Implemented\r\n\r\n");
    else if (outage.admits(connection)) {
      sockets.handleUpgrade(request, connection, head, (socket) => documents.accept(socket, request));
    }
  });
}
