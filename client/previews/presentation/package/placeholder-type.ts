import { attributeOf, childOf } from "@/client/previews/package/package-xml";

/** The mark of a shape that fills a placeholder or, on a layout, is one. */
export function placeholderOf(shape: Element): Element | undefined {
  return childOf(childOf(shape.firstElementChild ?? undefined, "nvPr"), "ph");
}

/** A placeholder of no type takes anything. */
export function placeholderTypeOf(shape: Element): string | undefined {
  const placeholder = placeholderOf(shape);
  return placeholder && (attributeOf(placeholder, "type") ?? "obj");
}

export function isTitleType(type: string | undefined): boolean {
  return type === "title" || type === "ctrTitle";
}

/** Whether a placeholder stands at the slide's edge and repeats on all slides. */
export function isEdgeType(type: string | undefined): boolean {
  return type === "dt" || type === "ftr" || type === "hdr" || type === "sldNum";
}
