import { join } from "node:path";

const root = join(import.meta.dirname, "..");
const client = (...paths: readonly string[]) => paths.map((path) => join(root, "client", path));

export const SIDEBAR = join(root, "client/shell/sidebar/menu/home-sidebar.tsx");

/** What every main window loads, one after the other, by the modules that it begins with. */
const LAYERS = {
  start: client("windows/main.tsx"),
  sidebar: [SIDEBAR],
  frame: client(
    "shell/boot/hosts/window-overlays.tsx",
    "shell/updates/window-updates.tsx",
    "shell/palette/palette-dialog.tsx",
    "shell/layout/shell-shortcuts.tsx",
    "kit/feedback/toast-stack.tsx",
  ),
  /** The home page, on which most windows open, begins with it. */
  composer: client("chat/new-canvas/use-new-canvas-draft.ts", "chat/new-canvas/new-canvas-composer.tsx"),
};
type Layer = keyof typeof LAYERS;

/** The controls of the pages that people open most come with the frame. */
const PAGES = client("home/home-page.tsx", "canvas/page/canvas-route.tsx", "canvas/page/canvas-chats.tsx");
const CONTROLS = client("core/", "kit/");

/** What these share with the main window stands in files of its own, so that they load no more than they need. */
const SMALL_WINDOWS = client("windows/notification.tsx", "windows/transcription.tsx");

const BASE = join(root, "node_modules/@base-ui/react");
const MOTION = join(root, "node_modules/motion-dom/dist/es");
const PRESENCE = join(root, "node_modules/framer-motion/dist/es/components/AnimatePresence");

/**
 * A package's list of its parts leads to all of them. These are the ones that a main window needs; what is named by none
 * is left to the bundler.
 */
const USED_PARTS: Readonly<Record<string, readonly string[]>> = {
  [join(root, "node_modules/motion/dist/es/react.mjs")]: [`${PRESENCE}/index.mjs`, `${PRESENCE}/context.mjs`],
  [join(root, "node_modules/motion-dom/dist/es/index.mjs")]: [
    `${MOTION}/frameloop/microtask.mjs`,
    `${MOTION}/render/Feature.mjs`,
    `${MOTION}/render/feature-definitions.mjs`,
    `${MOTION}/render/utils/resolve-dynamic-variants.mjs`,
    `${MOTION}/render/utils/variant-props.mjs`,
    `${MOTION}/utils/is-html-element.mjs`,
  ],
};
const USED_PARTS_AT_START: typeof USED_PARTS = {
  [`${BASE}/toast/index.mjs`]: [`${BASE}/toast/createToastManager.mjs`],
  [`${BASE}/tooltip/index.mjs`]: [`${BASE}/tooltip/provider/TooltipProvider.mjs`],
  [`${BASE}/floating-ui-react/index.mjs`]: [`${BASE}/floating-ui-react/components/FloatingDelayGroup.mjs`],
};

type ImportsOf = (id: string) => readonly string[];

/**
 * The layer of each module that a main window always loads. A layer holds all that its modules import, but for what
 * the layers before it hold: so no layer needs a later one.
 */
export function findLayers(importsOf: ImportsOf): Map<string, string> {
  const layers = new Map<string, string>();
  const small = reach(SMALL_WINDOWS, importsOf);
  for (const layer of Object.keys(LAYERS) as Layer[]) {
    const usedParts = { ...USED_PARTS, ...(layer === "start" && USED_PARTS_AT_START) };
    const newImportsOf: ImportsOf = (id) =>
      (usedParts[id] ?? importsOf(id)).filter((imported) => !layers.has(imported));
    const modules = reach(
      [...LAYERS[layer], ...(layer === "frame" ? controls(newImportsOf) : [])],
      newImportsOf,
    );
    for (const id of modules) {
      // A window's first module stays a file of its own, which its page names.
      if (id in usedParts || SMALL_WINDOWS.includes(id) || LAYERS.start.includes(id)) continue;
      // Styles that arrive later have the browser look at the whole page again.
      const file = id.endsWith(".css") ? "start" : layer;
      layers.set(id, small.has(id) ? `${file}-small` : file);
    }
  }
  return layers;
}

function controls(importsOf: ImportsOf): string[] {
  return [...reach(PAGES, importsOf)].filter((id) => CONTROLS.some((folder) => id.startsWith(folder)));
}

function reach(ids: readonly string[], importsOf: ImportsOf): Set<string> {
  const found = new Set<string>();
  const waiting = [...ids];
  for (let id = waiting.pop(); id !== undefined; id = waiting.pop()) {
    if (found.has(id)) continue;
    found.add(id);
    waiting.push(...importsOf(id));
  }
  return found;
}
