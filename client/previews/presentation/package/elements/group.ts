/*
 * Maps elements from the coordinates inside a group to those around it. The transform is read once
 * for a group and then applied to each child, which is copied with a new position and size and
 * otherwise left as it is.
 */
import { childOf, numberOf } from "@/client/previews/package/package-xml";
import type { SlideElement, SlidePoint } from "../slide-model";

/** Leads from the space that a group's children stand in to the one of the group itself. */
export interface GroupTransform {
  readonly offX: number;
  readonly offY: number;
  readonly childOffX: number;
  readonly childOffY: number;
  readonly scaleX: number;
  readonly scaleY: number;
}

export function readGroupTransform(group: Element): GroupTransform {
  const transform = childOf(childOf(group, "grpSpPr"), "xfrm");
  const offset = childOf(transform, "off");
  const extent = childOf(transform, "ext");
  const childOffset = childOf(transform, "chOff");
  const childExtent = childOf(transform, "chExt");
  const offX = numberOf(offset, "x", 0);
  const offY = numberOf(offset, "y", 0);
  const width = numberOf(extent, "cx", 0);
  const height = numberOf(extent, "cy", 0);
  // Without a child space of its own the group's box is used, which makes the scale 1 and moves
  // nothing.
  const childWidth = numberOf(childExtent, "cx", width);
  const childHeight = numberOf(childExtent, "cy", height);
  return {
    offX,
    offY,
    childOffX: numberOf(childOffset, "x", offX),
    childOffY: numberOf(childOffset, "y", offY),
    scaleX: childWidth > 0 ? width / childWidth : 1,
    scaleY: childHeight > 0 ? height / childHeight : 1,
  };
}

export function placeInGroup(element: SlideElement, transform: GroupTransform): SlideElement {
  const { scaleX, scaleY } = transform;
  // With offX 100, childOffX 0, a width of 200 and a child width of 400, the scale is 0.5 and an x
  // of 40 lands at 120.
  const placed = ({ x, y }: SlidePoint): SlidePoint => ({
    x: transform.offX + (x - transform.childOffX) * scaleX,
    y: transform.offY + (y - transform.childOffY) * scaleY,
  });
  // Connectors have two end points instead of bounds. Their thickness follows the horizontal
  // scale.
  if (element.type === "connector") {
    return {
      ...element,
      start: placed(element.start),
      end: placed(element.end),
      width: element.width * scaleX,
    };
  }
  const { width, height } = element.bounds;
  return {
    ...element,
    bounds: { ...placed(element.bounds), width: width * scaleX, height: height * scaleY },
  };
}
