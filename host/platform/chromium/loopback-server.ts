import { createReadStream, existsSync, statSync } from "node:fs";
import { createServer, type IncomingMessage, request, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, join, normalize } from "node:path";
import { pipeline, Readable } from "node:stream";
import { contentPolicy } from "@/shared/content-policy";

/** Answers one request of a path that belongs to the platform; undefined leaves it to the pages. */
export type Responder = (request: Request) => Promise<Response> | undefined;

export interface PageSource {
  /** The folder of the built pages, or the address of a service that serves them from source. */
  readonly folder?: string;
  readonly service?: string;
}

const TYPES: Readonly<Record<string, string>> = {
  ".css": "text/css; charset=utf-8",
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".json": "application/json",
  ".mjs": "text/javascript; charset=utf-8",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".wasm": "application/wasm",
  ".woff2": "font/woff2",
};

/** A service that starts anew is there again within a few seconds. Each pause is longer than the one before by this. */
const ATTEMPTS = 5;
const PAUSE_MS = 250;

/** Serves this client's own windows, on this machine only. Answers the port that the system chose. */
export async function serveLoopback(
  hosts: (port: number) => readonly string[],
  source: PageSource,
  respond: Responder,
): Promise<number> {
  const answer = (incoming: IncomingMessage, outgoing: ServerResponse) => {
    // Another name that points at this machine would let a foreign page read what is served here.
    if (!allowed.includes(incoming.headers.host ?? "")) {
      outgoing.writeHead(403).end();
      return;
    }
    const own = respond(toRequest(incoming, outgoing));
    if (own) own.then((response) => send(response, outgoing)).catch(() => outgoing.destroy());
    else if (source.service) forward(source.service, incoming, outgoing);
    else servePage(source.folder ?? "", incoming, outgoing);
  };
  const server = createServer((incoming, outgoing) => {
    try {
      answer(incoming, outgoing);
    } catch {
      // An address that can't be read ends its request, not the client.
      outgoing.destroy();
    }
  });
  if (source.service) forwardSockets(server, source.service);
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject);
    server.listen(0, "127.0.0.1", resolve);
  });
  const { port } = server.address() as AddressInfo;
  const allowed = hosts(port);
  return port;
}

function toRequest(incoming: IncomingMessage, outgoing: ServerResponse): Request {
  const abort = new AbortController();
  outgoing.on("close", () => abort.abort());
  const headers = new Headers();
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (value !== undefined) headers.set(name, String(value));
  }
  const hasBody = incoming.method !== "GET" && incoming.method !== "HEAD";
  return new Request(`http://${incoming.headers.host}${incoming.url}`, {
    method: incoming.method,
    headers,
    signal: abort.signal,
    ...(hasBody && { body: Readable.toWeb(incoming) as ReadableStream, duplex: "half" }),
  });
}

function send(response: Response, outgoing: ServerResponse): void {
  outgoing.writeHead(response.status, Object.fromEntries(response.headers));
  if (!response.body) outgoing.end();
  else pass(Readable.fromWeb(response.body as never), outgoing);
}

function servePage(folder: string, { url = "/" }: IncomingMessage, outgoing: ServerResponse): void {
  const path = decodePath(url.split("?")[0] ?? "/");
  const file = path && join(folder, path.endsWith("/") ? `${path}index.html` : path);
  if (!file || !existsSync(file) || !statSync(file).isFile()) {
    outgoing.writeHead(404).end();
    return;
  }
  outgoing.writeHead(200, {
    "Content-Type": TYPES[extname(file)] ?? "application/octet-stream",
    // Built files carry their content's hash in their names.
    "Cache-Control": path.includes("/assets/") ? "max-age=31536000, immutable" : "no-cache",
    "Content-Security-Policy": contentPolicy(),
  });
  pass(createReadStream(file), outgoing);
}

/** A page that leaves early ends what is read for it, too, and what breaks off is told to the page that waits for it. */
function pass(from: Readable, to: ServerResponse): void {
  pipeline(from, to, () => {});
}

/** Undefined for what isn't a path below the folder. */
function decodePath(encoded: string): string | undefined {
  try {
    const path = normalize(decodeURIComponent(encoded));
    return path.startsWith("/") && !path.includes("\0") ? path : undefined;
  } catch {
    return undefined;
  }
}

function forward(service: string, incoming: IncomingMessage, outgoing: ServerResponse, attempt = 1): void {
  const { method, url, headers } = incoming;
  const isRead = method === "GET";
  const passed = request(new URL(url ?? "/", service), {
    method,
    headers: { ...headers, host: new URL(service).host },
  });
  passed.on("response", (answer) => {
    outgoing.writeHead(answer.statusCode ?? 502, answer.headers);
    pass(answer, outgoing);
  });
  passed.on("error", () => {
    if (outgoing.headersSent) outgoing.destroy();
    // A page lacks all of its code when one file of it is refused.
    else if (isRead && attempt < ATTEMPTS && !outgoing.destroyed) {
      setTimeout(() => forward(service, incoming, outgoing, attempt + 1), attempt * PAUSE_MS);
    } else outgoing.writeHead(502).end("The local service doesn't answer.");
  });
  if (isRead) passed.end();
  else incoming.pipe(passed);
}

/** Pages served from source hear of changes over a socket. */
function forwardSockets(server: Server, service: string): void {
  server.on("upgrade", (incoming, socket, head) => {
    socket.on("error", () => socket.destroy());
    const { host, origin } = new URL(service);
    const headers = { ...incoming.headers, host, origin };
    const passed = request(new URL(incoming.url ?? "/", service), { headers });
    passed.on("upgrade", (answer, target, rest) => {
      const lines = Object.entries(answer.headers).map(([name, value]) => `${name}: ${value}`);
      socket.write(`HTTP/1.1 101 Switching Protocols\r\n${lines.join("\r\n")}\r\n\r\n`);
      socket.write(rest);
      target.write(head);
      socket.pipe(target).pipe(socket);
      target.on("error", () => socket.destroy());
      socket.on("error", () => target.destroy());
    });
    passed.on("error", () => socket.destroy());
    passed.end();
  });
}
