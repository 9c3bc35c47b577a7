import type { ElementSize } from "@/client/previews/header/use-element-size";

/** Whether the whole slide is seen, or the whole box is filled. */
export type SlideFit = "contain" | "cover";

/** How large a slide is shown in a box, in whole pixels: on half ones it would look blurred. */
export function slideDisplaySize(box: ElementSize, slide: ElementSize, fit: SlideFit): ElementSize {
  const scales = [box.width / slide.width, box.height / slide.height];
  const scale = fit === "contain" ? Math.min(...scales) : Math.max(...scales);
  const round = fit === "contain" ? Math.floor : Math.ceil;
  // Computed sides miss a whole number by a hair.
  const side = (length: number) => Math.max(round(Number((length * scale).toFixed(3))), 1);
  return { width: side(slide.width), height: side(slide.height) };
}
