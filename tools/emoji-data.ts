import { readFile } from "node:fs/promises";
import { createRequire } from "node:module";
import { dirname, join } from "node:path";
import type { Plugin } from "vite";

/** Where the emoji picker asks for its data: one folder a language, of which the pages speak one. */
const ADDRESS = "/assets/emojis/";
const FILES = ["en/data.json", "en/messages.json"];

const library = dirname(createRequire(import.meta.url).resolve("emojibase-data/package.json"));

/** Serves the emoji picker's names, groups and search words beside the pages' other static files. */
export function emojiData(): Plugin {
  return {
    name: "korvel:emoji-data",
    configureServer(server) {
      server.middlewares.use(ADDRESS, (request, response, next) => {
        const file = FILES.find((name) => request.url === `/${name}`);
        if (!file) return next();
        response.setHeader("content-type", "application/json");
        // Pages of the desktop client have an origin of their own.
        response.setHeader("access-control-allow-origin", "*");
        readFile(join(library, file)).then((data) => response.end(data), next);
      });
    },
    async generateBundle() {
      for (const file of FILES) {
        const source = await readFile(join(library, file));
        this.emitFile({ type: "asset", fileName: `${ADDRESS.slice(1)}${file}`, source });
      }
    },
  };
}
