import type { IncomingMessage, Server } from "node:http";
import type { Duplex } from "node:stream";
import { WebSocketServer } from "ws";
import type { ServiceContext } from "../context";
import type { DocumentServer } from "../documents/document-server";
import { isClientOrigin, isLoopbackHost } from "./origins";

/** Leads WebSockets to their rooms. Those that carry changes of source pages belong to the pages' own server. */
export function acceptSockets(service: ServiceContext, server: Server, documents: DocumentServer): void {
  const sockets = new WebSocketServer({ noServer: true });
  server.on("upgrade", (request: IncomingMessage, connection: Duplex, head: Buffer) => {
    const path = request.url?.split("?", 1)[0] ?? "/";
    const isDocuments = path === "/ws" || path === "/ws/";
    if (!isDocuments && !path.startsWith("/api/")) return;
    const { origin, host } = request.headers;
    const isAllowed = isLoopbackHost(host) && (origin === undefined || isClientOrigin(service, origin));
    if (service.trialDesk.read().outage || !isAllowed) connection.destroy();
    else if (!isDocuments) connection.end("HTTP/1.1 501 Not Implemented\r\n\r\n");
    else sockets.handleUpgrade(request, connection, head, (socket) => documents.accept(socket, request));
  });
}
