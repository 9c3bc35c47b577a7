import { chmod, mkdtemp, rm } from "node:fs/promises";
import { createServer, type IncomingHttpHeaders, type IncomingMessage, request as send } from "node:http";
import { connect, type Socket } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Duplex } from "node:stream";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import {
  ClosedAddressError,
  checkedLookup,
  checkLiteral,
  hostOf,
  portOf,
  type Scope,
} from "./checked-addresses";
import { type Reach, reachOf } from "./reach";

const MAX_CONNECTIONS = 64;
const IDLE_MS = 5 * MINUTE_MS;
/** Any user may write to it, but only who reaches its folder. */
const SOCKET_MODE = 0o666;

/** What a proxy is told and the server behind it isn't. */
const OWN_HEADERS = /^(?:proxy-.*|connection|keep-alive|te|trailer|transfer-encoding|upgrade)$/;

/** The only way out for commands that have no network of their own. */
export interface Gate {
  /** A Unix socket that speaks as a proxy does. */
  readonly path: string;
  /** Which hosts it kept closed, and why. */
  readonly refusals: ReadonlyMap<string, string>;
  close(): Promise<void>;
}

/** Lets through what the assistant may reach for that person in a canvas, asked anew for each connection. */
export async function openGate(service: ServiceContext, personId: string, canvasId: string): Promise<Gate> {
  const folder = await mkdtemp(join(tmpdir(), "korvel-gate-"));
  const path = join(folder, "gate");
  const refusals = new Map<string, string>();
  const sockets = new Set<Duplex>();

  const refuse = (url: URL, reason: string) => {
    // One reason per hostname, whatever the port: a later refusal replaces the earlier one, and a
    // later success doesn't remove it.
    refusals.set(url.hostname, reason);
    return { isOpen: false, reason } as const;
  };
  const decide = (url: URL): Reach => {
    // Any failure in here ends as a refusal, so an error in reading the rules opens nothing.
    try {
      const reach = reachOf(service, { personId, canvasId }, url, "sandbox_network");
      if (!reach.isOpen) return refuse(url, reach.reason);
      // `connect` looks up names only, so a literal address would pass `open` unchecked.
      checkLiteral(service, hostOf(url), portOf(url), reach.scope);
      return reach;
    } catch (error) {
      if (error instanceof ClosedAddressError) return refuse(url, error.message);
      console.error(`Nobody can tell whether commands may reach ${url.hostname}`, error);
      return refuse(url, "Korvel can't decide whether this may be reached.");
    }
  };
  const open = (url: URL, scope: Scope): Socket => {
    const port = portOf(url);
    const socket = connect({ host: hostOf(url), port, lookup: checkedLookup(service, port, scope) });
    hold(socket);
    socket.on("error", (error) => {
      if (error instanceof ClosedAddressError) refuse(url, error.message);
    });
    return socket;
  };
  // Without a listener, an `error` event of a socket would be thrown and could end the process.
  const hold = (socket: Duplex) => {
    sockets.add(socket);
    socket.once("close", () => sockets.delete(socket));
    // Either side may hang up at any moment; `close` follows.
    socket.on("error", () => {});
  };

  const server = createServer((request, response) => {
    const url = addressFrom(request.url, "http://");
    const reach = url && decide(url);
    if (!url || !reach?.isOpen) {
      response.writeHead(url ? 403 : 400, { "content-type": "text/plain" });
      response.end(`${reach?.reason ?? "This is a proxy: ask it for a whole address."}\n`);
      return;
    }
    const { method, headers } = request;
    // With `createConnection` and no agent nothing is pooled: each request gets a socket that was
    // decided on for it.
    const onward = send(url, {
      method,
      // Another name in the header would lead to another site of the same server.
      headers: { ...forwarded(headers), host: url.host },
      createConnection: () => open(url, reach.scope),
    });
    onward.on("response", (answer) => {
      response.writeHead(answer.statusCode ?? 502, forwarded(answer.headers));
      answer.pipe(response);
      answer.on("error", () => response.destroy());
    });
    onward.on("error", (error) => {
      // Once the headers are out no status can be sent, so the broken connection has to tell the
      // client that the body is cut.
      if (response.headersSent) response.destroy();
      else if (error instanceof ClosedAddressError) response.writeHead(403).end(`${error.message}\n`);
      else response.writeHead(502).end(`${url.hostname} doesn't answer.\n`);
    });
    response.on("close", () => onward.destroy());
    request.pipe(onward);
  });
  server.maxConnections = MAX_CONNECTIONS;
  server.on("connection", hold);
  server.on("connect", (request: IncomingMessage, client: Duplex, head: Buffer) => {
    const url = addressFrom(`https://${request.url}`, "https://");
    const reach = url && decide(url);
    if (!url || !reach?.isOpen) {
      client.end(refusal(reach?.reason ?? "No such address."));
      return;
    }
    const remote = open(url, reach.scope);
    // A silent tunnel would otherwise keep its place among the 64 connections.
    remote.setTimeout(IDLE_MS, () => remote.destroy());
    remote.once("connect", () => {
      client.write("HTTP/1.1 200 Connection Established\r\n\r\n");
      // Bytes that came right behind the CONNECT have been read already, so `pipe` wouldn't bring
      // them, and they must go first.
      remote.write(head);
      remote.pipe(client).pipe(remote);
    });
    remote.once("error", (error) => {
      if (!client.writable) return;
      const isClosed = error instanceof ClosedAddressError;
      client.end(isClosed ? refusal(error.message) : "HTTP/1.1 502 Bad Gateway\r\n\r\n");
    });
    remote.once("close", () => {
      // What it said last may still be on its way.
      if (!remote.readableEnded) client.destroy();
    });
    client.once("close", () => remote.destroy());
  });

  await new Promise<void>((resolve, reject) => {
    server.once("error", reject);
    server.listen(path, resolve);
  });
  // The socket file exists only once the server listens.
  await chmod(path, SOCKET_MODE);
  return {
    path,
    refusals,
    async close() {
      // `server.close` calls back only when no connection is left, so an open tunnel would hold it
      // up.
      for (const socket of sockets) socket.destroy();
      await new Promise((resolve) => server.close(resolve));
      await rm(folder, { recursive: true, force: true });
    },
  };
}

function addressFrom(text = "", start: string): URL | undefined {
  return text.startsWith(start) && URL.canParse(text) ? new URL(text) : undefined;
}

/**
 * It states no length: the end of the connection ends the text, so it has to go to `end`.
 */
function refusal(reason: string): string {
  return `HTTP/1.1 403 Forbidden\r\n\r\n${reason}\n`;
}

/**
 * Used in both directions. Node gives header names in lower case, so the pattern needs no other.
 */
function forwarded(headers: IncomingHttpHeaders): IncomingHttpHeaders {
  return Object.fromEntries(Object.entries(headers).filter(([name]) => !OWN_HEADERS.test(name)));
}
