import { readdirSync } from "node:fs";
import { readFile } from "node:fs/promises";
import { createRequire } from "node:module";
import { dirname, join } from "node:path";
import type { Plugin } from "vite";

const { resolve } = createRequire(import.meta.url);

/** Serves data that a package asks for by address beside the pages' other static files: single files or whole folders. */
export function packageFiles(address: string, packageName: string, paths: readonly string[]): Plugin {
  const folder = dirname(resolve(`${packageName}/package.json`));
  const files = paths.flatMap((path) =>
    path.endsWith("/") ? readdirSync(join(folder, path)).map((name) => path + name) : path,
  );
  return {
    name: `korvel:files-of-${packageName}`,
    configureServer(server) {
      server.middlewares.use(address, (request, response, next) => {
        const file = files.find((name) => request.url === `/${name}`);
        if (!file) return next();
        if (file.endsWith(".json")) response.setHeader("content-type", "application/json");
        // Pages of the desktop client have an origin of their own.
        response.setHeader("access-control-allow-origin", "*");
        readFile(join(folder, file)).then((data) => response.end(data), next);
      });
    },
    async generateBundle() {
      for (const file of files) {
        const source = await readFile(join(folder, file));
        this.emitFile({ type: "asset", fileName: `${address.slice(1)}${file}`, source });
      }
    },
  };
}
