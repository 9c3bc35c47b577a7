import { attributeOf, childOf, numberOf } from "@/client/previews/package/package-xml";
import type { SlideInsets, VerticalAnchor } from "../slide-model";
import { fractionOf } from "../units";

/** Where a shape's text stands in it. */
export interface TextFrame {
  readonly verticalAnchor: VerticalAnchor;
  readonly insets: SlideInsets;
}

/** A tenth of an inch at the sides, half of it above and below. */
const DEFAULT_INSETS: SlideInsets = { left: 91_440, top: 45_720, right: 91_440, bottom: 45_720 };

export function readTextFrame(shape: Element, inherited?: TextFrame): TextFrame {
  const body = childOf(childOf(shape, "txBody"), "bodyPr");
  const insets = inherited?.insets ?? DEFAULT_INSETS;
  return {
    verticalAnchor: anchorOf(attributeOf(body, "anchor")) ?? inherited?.verticalAnchor ?? "top",
    insets: {
      left: numberOf(body, "lIns", insets.left),
      top: numberOf(body, "tIns", insets.top),
      right: numberOf(body, "rIns", insets.right),
      bottom: numberOf(body, "bIns", insets.bottom),
    },
  };
}

/** How much smaller a shape's text is set, so that it fits. */
export interface TextFit {
  readonly fontScale: number;
  readonly lineReduction: number;
}

export function readTextFit(shape: Element): TextFit {
  const fit = childOf(childOf(childOf(shape, "txBody"), "bodyPr"), "normAutofit");
  return { fontScale: fractionOf(fit, "fontScale", 1), lineReduction: fractionOf(fit, "lnSpcReduction", 0) };
}

function anchorOf(anchor: string | undefined): VerticalAnchor | undefined {
  if (anchor === "ctr") return "center";
  if (anchor === "b") return "bottom";
  return anchor === undefined ? undefined : "top";
}
