import { attributeOf, childOf, childrenOf, descendantOf } from "@/client/previews/package/package-xml";
import { hasNoFill, readFill, readLineColor } from "./fills";
import { isEdgeType, isTitleType, placeholderOf, placeholderTypeOf } from "./placeholder-type";
import { readBox } from "./shape-box";
import { readShapeStyle } from "./shape-style";
import type { DeckSize, PartContext } from "./slide-context";
import type { SlideBounds, SlideFill } from "./slide-model";
import { readTextFrame, type TextFrame } from "./text/text-frame";
import { readTextLevels, type TextLevels } from "./text/text-levels";

/** What a placeholder of a layout or master passes on to those that fill it. */
export interface PlaceholderDefinition {
  readonly bounds?: SlideBounds;
  readonly geometry?: string;
  readonly fill?: SlideFill;
  readonly stroke?: string;
  readonly textFormatting: TextLevels;
  readonly textFrame: TextFrame;
}

/** Where the usual placeholders stand, as fractions of the slide. */
const TITLE_BOX = { x: 0.08, y: 0.12, width: 0.84, height: 0.18 };
const SUBTITLE_BOX = { x: 0.13, y: 0.36, width: 0.74, height: 0.16 };
const CONTENT_BOX = { x: 0.1, y: 0.28, width: 0.8, height: 0.55 };

/** A slide has one of each other kind. Contents are told by their index. */
const CONTENT = "content";

/** What a shape inherits as the placeholder that it is. */
export function findDefinition(
  shape: Element,
  definitions: ReadonlyMap<string, PlaceholderDefinition>,
): PlaceholderDefinition | undefined {
  const kind = kindOf(shape);
  if (!kind) return undefined;
  return definitions.get(keyOf(shape, kind)) ?? definitions.get(kind);
}

/** Adds a part's placeholders, which inherit from those that are there: the master's come before the layout's. */
export function mergeDefinitions(
  definitions: Map<string, PlaceholderDefinition>,
  part: Element | undefined,
  context: PartContext,
): void {
  for (const shape of childrenOf(descendantOf(part, "spTree"), "sp")) {
    const kind = kindOf(shape);
    if (!kind) continue;
    const definition = readDefinition(shape, findDefinition(shape, definitions), context);
    definitions.set(keyOf(shape, kind), definition);
    // A master has one content, which all contents of its layouts go by.
    if (!definitions.has(kind)) definitions.set(kind, definition);
  }
}

export function defaultPlaceholderBox(type: string | undefined, deck: DeckSize): SlideBounds | undefined {
  if (!type) return undefined;
  let box = CONTENT_BOX;
  if (isTitleType(type)) box = TITLE_BOX;
  else if (type === "subTitle") box = SUBTITLE_BOX;
  return {
    x: box.x * deck.width,
    y: box.y * deck.height,
    width: box.width * deck.width,
    height: box.height * deck.height,
  };
}

function readDefinition(
  shape: Element,
  parent: PlaceholderDefinition | undefined,
  context: PartContext,
): PlaceholderDefinition {
  const properties = childOf(shape, "spPr");
  const line = childOf(properties, "ln");
  const style = readShapeStyle(shape, context);
  const ownBox = readBox(properties);
  const type = placeholderTypeOf(shape);
  const box = ownBox ?? defaultPlaceholderBox(type, context.deckSize);
  return {
    bounds: ownBox ?? parent?.bounds,
    geometry: attributeOf(childOf(properties, "prstGeom"), "prst") ?? parent?.geometry,
    fill: readFill(properties, context) ?? (hasNoFill(properties) ? undefined : (style.fill ?? parent?.fill)),
    stroke:
      readLineColor(line, context.colorScheme) ??
      (hasNoFill(line) ? undefined : (style.lineColor ?? parent?.stroke)),
    textFormatting: readTextLevels(shape, context, {
      type,
      style,
      inherited: parent?.textFormatting,
      boxHeight: box?.height ?? context.deckSize.height,
      isSample: true,
    }),
    textFrame: readTextFrame(shape, parent?.textFrame),
  };
}

function kindOf(shape: Element): string | undefined {
  const type = placeholderTypeOf(shape);
  if (!type) return undefined;
  if (isTitleType(type)) return "title";
  return isEdgeType(type) ? type : CONTENT;
}

function keyOf(shape: Element, kind: string): string {
  const index = attributeOf(placeholderOf(shape), "idx");
  return kind === CONTENT && index ? `${kind} ${index}` : kind;
}
