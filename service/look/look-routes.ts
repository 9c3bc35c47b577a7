import { readFile } from "node:fs/promises";
import { Hono } from "hono";
import { FONT_FILE } from "./styles";

export function lookRoutes(): Hono {
  const routes = new Hono();
  routes.get("/geist.woff2", async () => {
    const font = await readFile(FONT_FILE);
    return new Response(new Uint8Array(font), {
      headers: { "content-type": "font/woff2", "cache-control": "public, max-age=86400" },
    });
  });
  return routes;
}
