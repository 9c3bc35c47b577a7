import { createRequire } from "node:module";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Plugin } from "vite";
import { firstIcons, furtherIcons } from "../client/kit/icons/registry.ts";

const MODULES: Record<string, Record<string, string>> = {
  "virtual:first-icon-drawings": firstIcons,
  "virtual:further-icon-drawings": furtherIcons,
};

const library = dirname(createRequire(import.meta.url).resolve("@phosphor-icons/react/package.json"));

/** Takes the outlined and filled shapes of the registered icons, a tenth of what the library's components weigh. */
export function iconDrawings(): Plugin {
  return {
    name: "korvel:icon-drawings",
    resolveId: (id) => (id in MODULES ? `\0${id}` : undefined),
    async load(id) {
      const icons = id.startsWith("\0") ? MODULES[id.slice(1)] : undefined;
      if (!icons) return undefined;
      const entries = await Promise.all(
        Object.entries(icons).map(async ([name, drawing]) => [name, await readDrawing(drawing)]),
      );
      return `export default ${JSON.stringify(Object.fromEntries(entries))};`;
    },
  };
}

async function readDrawing(drawing: string): Promise<[outlined: string, filled: string]> {
  const file = pathToFileURL(join(library, "dist/defs", `${drawing}.es.js`)).href;
  const styles = (await import(file)).default;
  return [shapeOf(styles.get("regular")), shapeOf(styles.get("fill"))];
}

/** Every style of a drawing is a group of paths. */
function shapeOf(style: { props: { children: unknown } }): string {
  return [style.props.children]
    .flat()
    .map((path) => (path as { props: { d: string } }).props.d)
    .join("");
}
