import { readFileSync, type Stats, statSync } from "node:fs";
import { readFile } from "node:fs/promises";
import type { IncomingMessage, OutgoingHttpHeaders, ServerResponse } from "node:http";
import { extname, join, resolve, sep } from "node:path";
import { contentPolicy } from "@/shared/content-policy";
import { answerWithFile } from "../gateway/answer-with-file";
import { type VersionOf, withPageVersion } from "./page-version";
import type { Pages } from "./pages";

const CONTENT_TYPES: Record<string, string> = {
  ".css": "text/css; charset=utf-8",
  ".ico": "image/x-icon",
  ".jpg": "image/jpeg",
  ".js": "text/javascript; charset=utf-8",
  ".json": "application/json",
  ".map": "application/json",
  ".mjs": "text/javascript; charset=utf-8",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".txt": "text/plain; charset=utf-8",
  ".wasm": "application/wasm",
  ".webp": "image/webp",
  ".woff2": "font/woff2",
};

/** Names in this folder carry a hash of their content. */
const HASHED = "/assets/";

/** A page loads hundreds of such files. Reading one at once takes less time than asking the system to do it beside. */
const SMALL_BYTES = 256 * 1024;

/** Serves the built pages. An address without a file belongs to the client's router. */
export function builtPages(folder: string, versionOf: VersionOf): Pages {
  const root = resolve(folder);
  return {
    async handle(request, response) {
      if (request.method !== "GET" && request.method !== "HEAD") {
        response.writeHead(405, { allow: "GET, HEAD" }).end();
        return;
      }
      const path = decodedPath(request.url ?? "/");
      const isHashed = path.startsWith(HASHED);
      // A page of an older build asks for files that are gone: an HTML page in their place would only confuse it.
      const found = findFile(root, path) ?? (isHashed ? undefined : findFile(root, "/index.html"));
      if (found?.path.endsWith(".html")) {
        await answerWithPage(request, response, found.path, versionOf(request.url ?? "/"));
        return;
      }
      if (!found) {
        response.writeHead(404).end();
        return;
      }
      const headers = {
        "content-type": CONTENT_TYPES[extname(found.path)] ?? "application/octet-stream",
        "content-length": found.stats.size,
        "cache-control": isHashed ? "public, max-age=31536000, immutable" : "no-cache",
        "x-content-type-options": "nosniff",
        // Pages of the desktop client have an origin of their own; they read emoji data from here.
        ...(isHashed && { "access-control-allow-origin": "*" }),
      };
      if (request.method === "HEAD") response.writeHead(200, headers).end();
      else if (found.stats.size <= SMALL_BYTES) answerAtOnce(response, found.path, headers);
      else await answerWithFile(response, found.path, { status: 200, headers });
    },
    close: async () => {},
  };
}

function answerAtOnce(response: ServerResponse, path: string, headers: OutgoingHttpHeaders): void {
  let bytes: Buffer;
  try {
    bytes = readFileSync(path);
  } catch {
    // A build that has just begun removes it.
    response.writeHead(404).end();
    return;
  }
  response.writeHead(200, { ...headers, "content-length": bytes.length }).end(bytes);
}

async function answerWithPage(
  request: IncomingMessage,
  response: ServerResponse,
  path: string,
  version: string,
): Promise<void> {
  // A build that has just begun removes it.
  const html = await readFile(path, "utf8").catch(() => undefined);
  if (html === undefined) {
    response.writeHead(404).end();
    return;
  }
  const page = Buffer.from(withPageVersion(html, version));
  response.writeHead(200, {
    "content-type": "text/html; charset=utf-8",
    "content-length": page.length,
    "cache-control": "no-cache",
    "x-content-type-options": "nosniff",
    "content-security-policy": contentPolicy(),
  });
  response.end(request.method === "HEAD" ? undefined : page);
}

function decodedPath(url: string): string {
  try {
    return decodeURIComponent(url.split("?", 1)[0] ?? "/");
  } catch {
    return "/";
  }
}

function findFile(root: string, path: string): { path: string; stats: Stats } | undefined {
  if (path.includes("\0")) return undefined;
  const file = resolve(join(root, path));
  if (!file.startsWith(root + sep)) return undefined;
  try {
    const stats = statSync(file, { throwIfNoEntry: false });
    return stats?.isFile() ? { path: file, stats } : undefined;
  } catch {
    // No file has such a name: it may be too long for the disk.
    return undefined;
  }
}
