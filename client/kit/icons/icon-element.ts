import { iconShape, loadFurtherIcons } from "./drawings";
import type { IconName } from "./registry";

const SVG = "http://www.w3.org/2000/svg";

/** An outlined icon for texts that are edited outside the view tree. Some get their shape a moment later. */
export function createIconElement(name: IconName): SVGSVGElement {
  const icon = document.createElementNS(SVG, "svg");
  icon.setAttribute("viewBox", "0 0 256 256");
  icon.setAttribute("fill", "currentColor");
  icon.setAttribute("aria-hidden", "true");
  const shape = document.createElementNS(SVG, "path");
  const draw = () => shape.setAttribute("d", iconShape(name));
  draw();
  if (!iconShape(name)) void loadFurtherIcons().then(draw);
  icon.append(shape);
  return icon;
}
