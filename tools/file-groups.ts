/*
 * Tells the bundler which file each module goes to, then checks the result and speeds up the main
 * page. The config hook brings in a group whose name function looks modules up in the layers of
 * file-layers.ts. Once the chunks exist, generateBundle fails the build if they import each other
 * in a circle, and the main page gets preload links for the sidebar's files.
 */
import type { HtmlTagDescriptor, Plugin, Rolldown } from "vite";
import { findLayers, SIDEBAR } from "./file-layers.ts";

const MAIN_PAGE = "/index.html";

/**
 * Joins what every main window loads into a few files: a browser opens six connections to the service, and hundreds of
 * small files wait for each other there.
 */
export function fileGroups(): Plugin {
  return {
    name: "korvel:file-groups",
    apply: "build",
    config: () => ({
      build: {
        rolldownOptions: {
          output: { codeSplitting: { includeDependenciesRecursively: false, groups: [layerGroup()] } },
        },
      },
    }),
    generateBundle(_options, bundle) {
      const circle = findCircle(bundle);
      if (circle) {
        this.error(
          `These files import each other, and one would run too early: ${circle.join(", ")}. See tools/file-layers.ts.`,
        );
      }
    },
    transformIndexHtml: {
      order: "post",
      // It is on its way while the code of the start runs.
      handler: (html, { path, bundle }) =>
        path === MAIN_PAGE && bundle
          ? sidebarFiles(bundle)
              .filter((name) => !html.includes(name))
              .map(preload)
          : [],
    },
  };
}

function layerGroup(): Rolldown.CodeSplittingGroup {
  let layers: Map<string, string> | undefined;
  return {
    debugName: "layers",
    name(id, context) {
      // Worked out at the first call, since it needs the imports of the modules found by then, and
      // kept for the later ones.
      layers ??= findLayers((module) => context.getModuleInfo(module)?.importedIds ?? []);
      // Undefined for a module of no layer, which leaves its place to the bundler.
      return layers.get(id);
    },
  };
}

/**
 * Goes down the static imports depth first, with path as the way so far. For a → b → c → b it
 * answers b, c: the way from where the repeated name first stood.
 */
function findCircle(bundle: Rolldown.OutputBundle): string[] | undefined {
  const done = new Set<string>();
  const visit = (name: string, path: readonly string[]): string[] | undefined => {
    if (path.includes(name)) return path.slice(path.indexOf(name));
    if (done.has(name)) return undefined;
    for (const imported of importsOf(bundle, name)) {
      const circle = visit(imported, [...path, name]);
      if (circle) return circle;
    }
    // Nothing below this chunk closes a circle, so other ways that lead to it needn't go down
    // again.
    done.add(name);
    return undefined;
  };
  for (const name of Object.keys(bundle)) {
    const circle = visit(name, []);
    if (circle) return circle;
  }
  return undefined;
}

/**
 * Goes one step only: the sidebar's chunk, then what that imports directly. Empty when no chunk
 * holds the sidebar's module.
 */
function sidebarFiles(bundle: Rolldown.OutputBundle): string[] {
  const sidebar = Object.values(bundle).find(
    (file) => file.type === "chunk" && file.moduleIds.includes(SIDEBAR),
  );
  return sidebar ? [sidebar.fileName, ...importsOf(bundle, sidebar.fileName)] : [];
}

function preload(name: string): HtmlTagDescriptor {
  return {
    tag: "link",
    attrs: { rel: "modulepreload", crossorigin: true, href: `/${name}` },
    injectTo: "head",
  };
}

function importsOf(bundle: Rolldown.OutputBundle, name: string): readonly string[] {
  const file = bundle[name];
  return file?.type === "chunk" ? file.imports : [];
}
