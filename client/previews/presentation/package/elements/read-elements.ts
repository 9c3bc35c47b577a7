/*
 * Walks the element tree of a slide and hands each element to the reader for its kind. Groups and
 * alternatives lead back into the same walk, and their contents come out as one flat list in
 * document order. A group's children are moved into the surrounding space on the way out, so the
 * result needs no knowledge of groups.
 */
import { attributeOf, childOf, childrenOf, descendantOf } from "@/client/previews/package/package-xml";
import { relationshipIdOf } from "@/client/previews/package/part-relationships";
import { findDefinition } from "../placeholders";
import { readBox } from "../shape-box";
import type { SlideContext } from "../slide-context";
import type { SlideElement } from "../slide-model";
import { flagOf } from "../units";
import { readChart } from "./chart";
import { readConnector } from "./connector";
import { placeInGroup, readGroupTransform } from "./group";
import { readPicture } from "./picture";
import { readShape } from "./shape";
import { readTable } from "./table";

/** What a slide or a group shows, from back to front. What isn't known here is left out. */
export async function readElements(
  parent: Element | undefined,
  context: SlideContext,
): Promise<SlideElement[]> {
  const elements: SlideElement[][] = [];
  for (const element of childrenOf(parent)) {
    // Elements are read one at a time, with a chance to pause before each; reading them in
    // sequence also keeps their order.
    await context.pause();
    // A hidden group is skipped here with all that it contains.
    if (!isHidden(element)) elements.push(await readElement(element, context));
  }
  return elements.flat();
}

async function readElement(element: Element, context: SlideContext): Promise<SlideElement[]> {
  switch (element.localName) {
    case "grpSp": {
      const transform = readGroupTransform(element);
      // Inner groups are placed first, so a child of nested groups passes through each transform
      // from the inside out.
      return (await readElements(element, context)).map((child) => placeInGroup(child, transform));
    }
    // What newer programs draw, and beside it a picture or the like for all others.
    case "AlternateContent":
      // The fallback is preferred, and the choice is read when there is none.
      return readElements(childOf(element, "Fallback") ?? childOf(element, "Choice"), context);
    default: {
      const single = await readSingle(element, context);
      return single ? [single] : [];
    }
  }
}

async function readSingle(element: Element, context: SlideContext): Promise<SlideElement | undefined> {
  switch (element.localName) {
    case "sp":
      return isLine(element) ? readConnector(element, context) : readShape(element, context);
    case "cxnSp":
      return readConnector(element, context);
    case "pic":
      return readPicture(element, context);
    case "graphicFrame":
      return readFrame(element, context);
    // The property elements that stand among a group's children end up here too.
    default:
      return undefined;
  }
}

async function readFrame(frame: Element, context: SlideContext): Promise<SlideElement | undefined> {
  // A frame without its own box takes that of its placeholder definition. There is no default box
  // as for pictures, so without either it is left out.
  const bounds = readBox(frame) ?? findDefinition(frame, context.placeholderDefinitions)?.bounds;
  const data = childOf(childOf(frame, "graphic"), "graphicData");
  if (!bounds || !data) return undefined;
  const table = childOf(data, "tbl");
  if (table) return readTable(table, bounds, context);
  // The chart element holds just a relationship id; the relationship's target is the path of the
  // part to read.
  const chart = context.relationships.get(relationshipIdOf(descendantOf(data, "chart")) ?? "");
  return chart && readChart(chart.target, bounds, context);
}

/** Some writers make lines of plain shapes. */
function isLine(shape: Element): boolean {
  return attributeOf(childOf(childOf(shape, "spPr"), "prstGeom"), "prst") === "line";
}

function isHidden(element: Element): boolean {
  // The name and the hidden flag sit in the first child of an element, whatever that child is
  // called for its kind. Without a flag the element is shown.
  return flagOf(childOf(element.firstElementChild ?? undefined, "cNvPr"), "hidden") ?? false;
}
