import { createContext, use } from "react";

/**
 * How a header shows itself: a bar above the preview, the same on the page's ground, floating over the preview, floating
 * over a document, or a bar with a line under it that is always there.
 */
export type PreviewHeaderVariantName = "frame" | "page" | "overlay" | "document" | "divided";

type SlotHost = HTMLElement | null;

export interface PreviewHeaderValue {
  readonly start: SlotHost;
  readonly center: SlotHost;
  readonly end: SlotHost;
  readonly headerVariant: PreviewHeaderVariantName;
  readonly setStart: (host: SlotHost) => void;
  readonly setCenter: (host: SlotHost) => void;
  readonly setEnd: (host: SlotHost) => void;
  readonly setHeaderVariant: (variant: PreviewHeaderVariantName) => void;
}

const ignore = () => {};

/** What a preview finds that stands under no header: its controls appear nowhere. */
export const NO_PREVIEW_HEADER: PreviewHeaderValue = {
  start: null,
  center: null,
  end: null,
  headerVariant: "frame",
  setStart: ignore,
  setCenter: ignore,
  setEnd: ignore,
  setHeaderVariant: ignore,
};

export const PreviewHeaderContext = createContext<PreviewHeaderValue>(NO_PREVIEW_HEADER);

/** As high as the bar; `--preview-header-inset` says the same in rem. */
const FLOATING_HEADER_PX = 48;

export function isFloating(variant: PreviewHeaderVariantName): boolean {
  return variant === "overlay" || variant === "document";
}

/** The room in pixels that a document keeps free at its top for the header that floats over it. */
export function useFloatingHeaderInset(): number {
  const { start, headerVariant } = use(PreviewHeaderContext);
  return start && isFloating(headerVariant) ? FLOATING_HEADER_PX : 0;
}
