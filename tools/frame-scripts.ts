/*
 * Builds each named script into a single file and offers it under the given address. The dev
 * server does so at the first request and keeps the result until a file changes, while a build
 * emits every script as an asset. Both go through joinScript, which runs a separate Vite build in
 * memory.
 */
import { join } from "node:path";
import { build, type Plugin } from "vite";

const root = join(import.meta.dirname, "..");
const FOLDER = join(root, "client/previews/frame-scripts");

/** Serves scripts that run in preview frames, each as one file: those pages have no origin, and load no modules. */
export function frameScripts(address: string, names: readonly string[]): Plugin {
  // Holds promises rather than code, so that requests arriving during a build share it. A failed
  // build stays here too, until the next change.
  const built = new Map<string, Promise<string>>();
  return {
    name: "korvel:frame-scripts",
    configureServer(server) {
      // Any change empties the whole map, since what each script imports isn't tracked.
      server.watcher.on("change", () => built.clear());
      server.middlewares.use(address, (request, response, next) => {
        // The middleware's address is already cut off: with /frames/ as address, /frames/a.js
        // arrives as /a.js.
        const name = names.find((each) => request.url === `/${each}.js`);
        if (!name) return next();
        if (!built.has(name)) built.set(name, joinScript(name));
        response.setHeader("content-type", "text/javascript; charset=utf-8");
        built.get(name)?.then((code) => response.end(code), next);
      });
    },
    async generateBundle() {
      for (const name of names) {
        this.emitFile({
          type: "asset",
          fileName: `${address.slice(1)}${name}.js`,
          source: await joinScript(name),
        });
      }
    },
  };
}

async function joinScript(name: string): Promise<string> {
  const result = await build({
    root,
    configFile: false,
    publicDir: false,
    logLevel: "warn",
    resolve: { alias: { "@": root } },
    build: {
      write: false,
      target: "es2023",
      lib: { entry: join(FOLDER, `${name}.ts`), formats: ["iife"], name: "korvelFrame" },
    },
  });
  const [output] = Array.isArray(result) ? result : [result];
  // build can also answer with a watcher, which has no output.
  if (!output || !("output" in output)) throw new Error(`${name} wasn't built`);
  return output.output[0].code;
}
