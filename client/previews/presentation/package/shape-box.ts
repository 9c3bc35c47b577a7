/*
 * Reads where an element stands and how far it is turned from its own transform, in the units of
 * the file's numbers.
 */
import { childOf, numberOf } from "@/client/previews/package/package-xml";
import type { SlideBounds } from "./slide-model";
import { radiansOf } from "./units";

/** The box that an element's own transform gives it. */
export function readBox(holder: Element | undefined): SlideBounds | undefined {
  const transform = childOf(holder, "xfrm");
  const offset = childOf(transform, "off");
  const extent = childOf(transform, "ext");
  // Half a transform counts as none, so that a caller can fall back on an inherited or usual box.
  if (!offset || !extent) return undefined;
  return {
    x: numberOf(offset, "x", 0),
    y: numberOf(offset, "y", 0),
    width: Math.max(numberOf(extent, "cx", 0), 0),
    height: Math.max(numberOf(extent, "cy", 0), 0),
  };
}

export function readRotation(holder: Element | undefined): number {
  return radiansOf(numberOf(childOf(holder, "xfrm"), "rot", 0));
}
