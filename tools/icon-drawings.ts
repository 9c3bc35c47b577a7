/*
 * Makes modules of SVG path data out of the icon library's definition files. resolveId claims the
 * virtual names and marks them with a leading \0, and load answers for the marked ids. Two modules
 * hold drawings from the icon registry as JSON. A third holds one lazy import for each feed icon,
 * and each of those comes back through resolveId and load as a module with a single picture.
 */
import { createRequire } from "node:module";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Plugin } from "vite";
import { feedIcons } from "../client/kit/feed-icons/registry.ts";
import { filledAtFirst, firstIcons, furtherIcons } from "../client/kit/icons/registry.ts";

const isFilledAtFirst = (name: string) => (filledAtFirst as readonly string[]).includes(name);
/**
 * The icons whose filled shape the first module leaves out and the further one brings.
 */
const filledLater = Object.fromEntries(Object.entries(firstIcons).filter(([name]) => !isFilledAtFirst(name)));

/**
 * An entry is [outlined, filled]. An icon outside filledAtFirst is split: [outlined] in the first
 * module, [undefined, filled] in the further one, where JSON writes undefined as null, so filled
 * keeps its place.
 */
const MODULES: Record<string, () => Promise<object>> = {
  "virtual:first-icon-drawings": () =>
    drawAll(firstIcons, ([outlined, filled], name) =>
      isFilledAtFirst(name) ? [outlined, filled] : [outlined],
    ),
  "virtual:further-icon-drawings": async () => ({
    ...(await drawAll(filledLater, ([, filled]) => [undefined, filled])),
    ...(await drawAll(furtherIcons, (drawing) => drawing)),
  }),
};

const FEED_ICONS = "virtual:feed-icons";
const FEED_ICON = "virtual:feed-icon/";

const library = dirname(createRequire(import.meta.url).resolve("@phosphor-icons/react/package.json"));

/** Takes the outlined and filled shapes of the registered icons, a tenth of what the library's components weigh. */
export function iconDrawings(): Plugin {
  return {
    name: "korvel:icon-drawings",
    resolveId: (id) =>
      id in MODULES || id === FEED_ICONS || id.startsWith(FEED_ICON) ? `\0${id}` : undefined,
    async load(id) {
      if (id === `\0${FEED_ICONS}`) return feedIconLoaders();
      if (id.startsWith(`\0${FEED_ICON}`)) {
        // The one added to the prefix's length is for the \0 before it.
        return `export default ${JSON.stringify(await readPicture(id.slice(FEED_ICON.length + 1)))};`;
      }
      const draw = id.startsWith("\0") ? MODULES[id.slice(1)] : undefined;
      // Undefined for an id that isn't ours, which leaves it to other plugins.
      return draw && `export default ${JSON.stringify(await draw())};`;
    },
  };
}

type Drawing = [outlined: string, filled: string];

async function drawAll(
  icons: Record<string, string>,
  choose: (drawing: Drawing, name: string) => (string | undefined)[],
): Promise<object> {
  const entries = Object.entries(icons).map(async ([name, drawing]) => [
    name,
    choose(await readDrawing(drawing), name),
  ]);
  return Object.fromEntries(await Promise.all(entries));
}

async function readDrawing(drawing: string): Promise<Drawing> {
  // import() needs a file URL here, since it would take the drive letter of a Windows path for a
  // scheme.
  const file = pathToFileURL(join(library, "dist/defs", `${drawing}.es.js`)).href;
  const styles = (await import(file)).default;
  return [shapeOf(styles.get("regular")), shapeOf(styles.get("fill"))];
}

/** Every style of a drawing is a group of paths. */
function shapeOf(style: { props: { children: unknown } }): string {
  // children is one path or an array of them; wrapping and flattening makes a list of either.
  return [style.props.children]
    .flat()
    .map((path) => (path as { props: { d: string } }).props.d)
    .join("");
}

/** Each picture is a module of its own: a feed shows few of them. */
function feedIconLoaders(): string {
  // The import names a virtual id, so the bundler asks resolveId for it in turn. Keys are quoted,
  // since they needn't be valid identifiers.
  const loaders = Object.entries(feedIcons).map(
    ([key, drawing]) => `${JSON.stringify(key)}: () => import("${FEED_ICON}${drawing}")`,
  );
  return `export default { ${loaders.join(", ")} };`;
}

interface DrawnPath {
  readonly props: { readonly d: string; readonly opacity?: string };
}

/** A drawing in two tones of the accent, over the middle of a square of 400. */
async function readPicture(drawing: string): Promise<string> {
  const file = pathToFileURL(join(library, "dist/defs", `${drawing}.es.js`)).href;
  const { children } = (await import(file)).default.get("duotone").props as { children: DrawnPath[] };
  const paths = [children].flat().map(({ props }) => {
    // Only whether a path has an opacity counts: its value is dropped, and the soft tone stands
    // for it.
    const tone = props.opacity ? "soft" : "strong";
    return `<path d="${props.d}" fill="var(--feed-${tone})"/>`;
  });
  // The library draws on 256 units, which become 320: from 40 to 360 across, so centred in 400,
  // and from 4 to 324 down.
  return `<g transform="translate(40 4) scale(1.25)">${paths.join("")}</g>`;
}
