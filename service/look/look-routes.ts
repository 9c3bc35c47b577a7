/*
 * Serves the font files under their short names, reading each from disk on request and letting
 * browsers keep it for a day.
 */
import { readFile } from "node:fs/promises";
import { Hono } from "hono";
import { FONT_FILES } from "./styles";

export function lookRoutes(): Hono {
  const routes = new Hono();
  for (const [name, path] of Object.entries(FONT_FILES)) {
    routes.get(`/${name}`, async () => {
      const font = await readFile(path);
      return new Response(new Uint8Array(font), {
        headers: { "content-type": "font/woff2", "cache-control": "public, max-age=86400" },
      });
    });
  }
  return routes;
}
