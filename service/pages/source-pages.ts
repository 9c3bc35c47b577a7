import type { Server } from "node:http";
import { join } from "node:path";
import { contentPolicy } from "@/shared/content-policy";
import { createId } from "@/shared/identifiers";
import { type VersionOf, withPageVersion } from "./page-version";
import type { Pages } from "./pages";

/** Serves the pages from source; changes reach open pages over the same port. */
export async function sourcePages(
  root: string,
  server: Server,
  port: number,
  versionOf: VersionOf,
): Promise<Pages> {
  // Read by the pages' build settings: copies of the service must not share a cache folder.
  process.env.KORVEL_PORT = String(port);
  const { createServer } = await import("vite");
  // The development server writes scripts into the page; only these may run there.
  const nonce = createId("nonce");
  const vite = await createServer({
    configFile: join(root, "vite.config.ts"),
    server: { middlewareMode: true, hmr: { server }, watch: { ignored: ["**/data/**", "**/dist/**"] } },
    html: { cspNonce: nonce },
    appType: "spa",
    clearScreen: false,
    plugins: [
      {
        name: "korvel:page-version",
        transformIndexHtml: (html, { originalUrl = "/" }) => withPageVersion(html, versionOf(originalUrl)),
      },
    ],
  });
  return {
    handle(request, response) {
      if (request.url === "/gallery" || request.url?.startsWith("/gallery?")) {
        request.url = request.url.replace("/gallery", "/gallery.html");
      }
      response.setHeader("content-security-policy", contentPolicy(nonce));
      vite.middlewares(request, response, () => response.writeHead(404).end());
    },
    close: () => vite.close(),
  };
}
