/** How large a document is shown: as wide as there is room, or by a factor that somebody chose. */
export type DocumentZoom = { readonly mode: "fit" } | { readonly mode: "manual"; readonly factor: number };

const MIN_ZOOM = 0.1;
const MAX_ZOOM = 8;
/** Kept free beside the pages, both sides together. */
const PAGE_MARGINS_PX = 32;
/** How much of the zoom a pixel of the wheel takes. */
const WHEEL_ZOOM_RATE = 0.01;

export function clampZoom(factor: number): number {
  return Math.min(MAX_ZOOM, Math.max(MIN_ZOOM, factor));
}

/** The factor that a zoom comes to here. As long as nothing can be fitted, the document's own holds. */
export function effectiveZoom(
  zoom: DocumentZoom,
  document: { readonly naturalPageWidth: number; readonly zoom: number } | undefined,
  containerWidth: number | undefined,
): number {
  if (zoom.mode === "manual") return clampZoom(zoom.factor);
  if (!document) return 1;
  if (!containerWidth) return clampZoom(document.zoom);
  return clampZoom((containerWidth - PAGE_MARGINS_PX) / document.naturalPageWidth);
}

/** `deltaY` may be that of several turns of the wheel together. */
export function zoomByWheel(factor: number, deltaY: number): number {
  return clampZoom(factor * Math.exp(-deltaY * WHEEL_ZOOM_RATE));
}
