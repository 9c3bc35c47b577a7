import { childOf, descendantOf, parseXmlPart } from "@/client/previews/package/package-xml";
import {
  type PartRelationship,
  readPartRelationships,
  relatedPath,
} from "@/client/previews/package/part-relationships";
import type { PackageParts } from "@/shared/office-files/unpack-package";
import { shortTurns } from "../short-turns";
import type { ColorScheme } from "./colors/read-color";
import { readElements } from "./elements/read-elements";
import { readFill } from "./fills";
import { mergeDefinitions, type PlaceholderDefinition } from "./placeholders";
import { readFillReference } from "./shape-style";
import type { DeckSize, PartContext, SlideContext } from "./slide-context";
import type { SlideFill, SlideRecord } from "./slide-model";
import type { PresentationTheme } from "./theme";

const WHITE: SlideFill = { type: "solid", color: "#ffffff" };

/** Which of the theme's colours text and grounds have where a master doesn't say. */
const DEFAULT_COLOR_NAMES: readonly (readonly [string, string])[] = [
  ["bg1", "lt1"],
  ["tx1", "dk1"],
  ["bg2", "lt2"],
  ["tx2", "dk2"],
];

interface SlidePart {
  readonly root: Element | undefined;
  readonly relationships: ReadonlyMap<string, PartRelationship>;
}

/**
 * One slide, with what it takes from its layout and master: the background, and what their placeholders say of place,
 * fill and text. Their own shapes aren't part of it.
 */
export async function parseSlide(
  zip: PackageParts,
  path: string,
  deckSize: DeckSize,
  theme: PresentationTheme,
  slideNumber: number,
  pause = shortTurns(),
): Promise<SlideRecord> {
  const slide = readPart(zip, path);
  const layout = readSharedPart(zip, slide, "/slideLayout");
  const master = readSharedPart(zip, layout, "/slideMaster");
  const parts = [slide, layout, master];

  const tree = descendantOf(slide.root, "spTree");
  if (!tree) throw new Error(`Missing shape tree in ${path}`);

  const shared = {
    zip,
    theme,
    deckSize,
    colorScheme: nameColors(theme.colorScheme, parts),
    textStyles: childOf(master.root, "txStyles"),
  };
  const placeholderDefinitions = new Map<string, PlaceholderDefinition>();
  for (const { root, relationships } of [master, layout]) {
    mergeDefinitions(placeholderDefinitions, root, { ...shared, relationships });
  }
  const context: SlideContext = {
    ...shared,
    relationships: slide.relationships,
    placeholderDefinitions,
    slideNumber,
    pause,
  };
  return {
    path,
    background: readBackground(parts, shared),
    elements: await readElements(tree, context),
  };
}

function readPart(zip: PackageParts, path: string): SlidePart {
  return { root: parseXmlPart(zip, path), relationships: readPartRelationships(zip, path) };
}

/** Many slides have the same layout and master. These are parsed once while the package is held. */
const sharedParts = new WeakMap<Uint8Array, SlidePart>();

function readSharedPart(zip: PackageParts, { relationships }: SlidePart, type: string): SlidePart {
  const path = relatedPath(relationships, type);
  const bytes = path && zip.get(path);
  if (!bytes) return { root: undefined, relationships: new Map() };
  const part = sharedParts.get(bytes) ?? readPart(zip, path);
  sharedParts.set(bytes, part);
  return part;
}

/** The theme's colours, also by the names that slides use for them. */
function nameColors(scheme: ReadonlyMap<string, string>, parts: readonly SlidePart[]): ColorScheme {
  const named = new Map(scheme);
  const names = new Map(DEFAULT_COLOR_NAMES);
  // The master says it for all its slides, a layout or slide for itself.
  for (const { root } of parts.toReversed()) {
    const map = childOf(root, "clrMap") ?? childOf(childOf(root, "clrMapOvr"), "overrideClrMapping");
    for (const { name, value } of map?.attributes ?? []) names.set(name, value);
  }
  for (const [name, slot] of names) {
    const color = scheme.get(slot);
    if (color) named.set(name, color);
  }
  return named;
}

function readBackground(parts: readonly SlidePart[], shared: Omit<PartContext, "relationships">): SlideFill {
  for (const { root, relationships } of parts) {
    const background = childOf(childOf(root, "cSld"), "bg");
    const context = { ...shared, relationships };
    const fill =
      readFill(childOf(background, "bgPr"), context) ??
      readFillReference(childOf(background, "bgRef"), context);
    if (fill) return fill;
  }
  return WHITE;
}
