import { iconShape } from "./drawings";
import type { IconName } from "./registry";

const SVG = "http://www.w3.org/2000/svg";

/** An outlined icon for texts that are edited outside the view tree. Only icons of every page's start have a shape. */
export function createIconElement(name: IconName): SVGSVGElement {
  const icon = document.createElementNS(SVG, "svg");
  icon.setAttribute("viewBox", "0 0 256 256");
  icon.setAttribute("fill", "currentColor");
  icon.setAttribute("aria-hidden", "true");
  const shape = document.createElementNS(SVG, "path");
  shape.setAttribute("d", iconShape(name));
  icon.append(shape);
  return icon;
}
