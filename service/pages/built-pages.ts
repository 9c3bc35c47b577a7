import { createReadStream, existsSync, statSync } from "node:fs";
import { extname, join, resolve, sep } from "node:path";
import type { Pages } from "./pages";

const CONTENT_TYPES: Record<string, string> = {
  ".css": "text/css; charset=utf-8",
  ".html": "text/html; charset=utf-8",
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

/** Serves the built pages. An address without a file belongs to the client's router. */
export function builtPages(folder: string): Pages {
  const root = resolve(folder);
  return {
    handle(request, response) {
      if (request.method !== "GET" && request.method !== "HEAD") {
        response.writeHead(405, { allow: "GET, HEAD" }).end();
        return;
      }
      const path = decodedPath(request.url ?? "/");
      const file = path === undefined ? undefined : fileAt(root, path);
      if (!file && path !== undefined && extname(path) !== "" && path.startsWith("/assets/")) {
        response.writeHead(404).end();
        return;
      }
      const found = file ?? join(root, "index.html");
      response.writeHead(200, {
        "content-type": CONTENT_TYPES[extname(found)] ?? "application/octet-stream",
        "content-length": statSync(found).size,
        // Names in assets/ carry a hash of their content.
        "cache-control": path?.startsWith("/assets/") ? "public, max-age=31536000, immutable" : "no-cache",
        "x-content-type-options": "nosniff",
      });
      if (request.method === "HEAD") response.end();
      else createReadStream(found).pipe(response);
    },
    close: async () => {},
  };
}

function decodedPath(url: string): string | undefined {
  try {
    return decodeURIComponent(url.split("?", 1)[0] ?? "/");
  } catch {
    return undefined;
  }
}

function fileAt(root: string, path: string): string | undefined {
  const file = resolve(root, `.${path}`);
  if (!file.startsWith(root + sep) || path.includes("\0")) return undefined;
  return existsSync(file) && statSync(file).isFile() ? file : undefined;
}
