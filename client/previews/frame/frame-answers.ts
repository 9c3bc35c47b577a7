import { isRecord } from "@/shared/plain-values";
import type {
  FramePoint,
  FrameRect,
  FrameSize,
  PreviewDocumentPage,
  PreviewDocumentState,
} from "@/shared/previews/frame-messages";

// A framed page is anybody's. What it says is taken only in the form that the rest here can work with.

/** How a document lies in its frame, or nothing if that isn't what the page told. */
export function readDocumentState(answer: unknown): PreviewDocumentState | undefined {
  if (!isRecord(answer)) return undefined;
  const { currentPage, pageCount, naturalPageWidth, zoom, pages } = answer;
  if (![currentPage, pageCount, naturalPageWidth, zoom].every(isPositive)) return undefined;
  if (pages !== undefined && !(Array.isArray(pages) && pages.every(isPage))) return undefined;
  return answer as unknown as PreviewDocumentState;
}

function isPage(value: unknown): value is PreviewDocumentPage {
  return isRecord(value) && isPositive(value.pageNumber) && isRect(value.rect);
}

export function isPoint(value: unknown): value is FramePoint {
  return isRecord(value) && Number.isFinite(value.x) && Number.isFinite(value.y);
}

export function isSize(value: unknown): value is FrameSize {
  return isRecord(value) && isPositive(value.width) && isPositive(value.height);
}

export function isRect(value: unknown): value is FrameRect {
  return (
    isPoint(value) && "width" in value && "height" in value && isLength(value.width) && isLength(value.height)
  );
}

export function isPositive(value: unknown): value is number {
  return isLength(value) && value > 0;
}

function isLength(value: unknown): value is number {
  return typeof value === "number" && Number.isFinite(value) && value >= 0;
}
