/*
 * Builds a view with Vite in memory and shows it in a Playwright page without any server. A route
 * catches what the page asks of a made-up address: the root gets a small HTML page that links the
 * built styles and the entry script, and other paths get the built file of that name.
 */
import { extname, resolve } from "node:path";
import type { Page } from "@playwright/test";
import { build } from "vite";
import pages from "@/vite.config";

const ADDRESS = "http://view.test/";
const TYPES: Record<string, string> = {
  ".js": "text/javascript",
  ".css": "text/css",
  ".woff2": "font/woff2",
};

/** Shows a view that mounts itself in `#root`, built as the client's pages are: from source they are slower. */
export async function openBuiltView(page: Page, file: string): Promise<void> {
  // `write: false` keeps the result in memory, from where the route serves it.
  const output = await build({
    ...pages,
    configFile: false,
    logLevel: "error",
    build: {
      write: false,
      manifest: false,
      rolldownOptions: { input: resolve(file) },
    },
  });
  // Vite may return one output or a list of them; both become one flat list of files.
  const files = [output].flat().flatMap((part) => ("output" in part ? part.output : []));
  // The build may split into several chunks, and only the entry mounts the view.
  const entry = files.find((file) => file.type === "chunk" && file.isEntry)?.fileName;
  const styles = files.filter(({ fileName }) => fileName.endsWith(".css"));
  const body = [
    '<div id="root"></div>',
    ...styles.map(({ fileName }) => `<link rel="stylesheet" href="/${fileName}">`),
    `<script type="module" src="/${entry}"></script>`,
  ].join("");

  await page.route(`${ADDRESS}**`, async (route) => {
    const path = new URL(route.request().url()).pathname;
    if (path === "/") return route.fulfill({ contentType: "text/html", body });
    const file = files.find(({ fileName }) => path === `/${fileName}`);
    // The measurement may answer what the view asks for.
    if (!file) return route.fallback();
    const content = file.type === "chunk" ? file.code : file.source;
    await route.fulfill({ contentType: TYPES[extname(path)], body: Buffer.from(content) });
  });
  // Only now, since the address is answered by the route alone.
  await page.goto(ADDRESS);
}
