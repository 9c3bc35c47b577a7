import { isRecord } from "@/shared/plain-values";
import type { PreviewDocumentState } from "@/shared/previews/frame-messages";
import type { HtmlElementTarget, HtmlRegionTarget } from "../annotations/annotation-target";
import {
  type AnnotationSelection,
  type Rect,
  scalePointToPage,
  scaleRectToPage,
} from "../annotations/geometry";
import { isPoint, isPositive, isRect, isSize } from "./frame-answers";

export type HtmlTarget = HtmlElementTarget | HtmlRegionTarget;

/** More than any description of an element needs. It goes along with the message. */
const MAX_ELEMENT_CHARACTERS = 20_000;

/** The element that the page found at a point. */
export function elementTarget(answer: unknown): HtmlElementTarget {
  if (!isRecord(answer) || !isSize(answer.viewportSize) || !isPoint(answer.point)) throw unclearAnswer();
  const { viewportSize, point, documentPagePoint } = answer;
  const documentPage = documentPageOf(answer);
  return {
    type: "html_element",
    viewport_size: viewportSize,
    point,
    element: plainElement(answer.element),
    ...documentPage,
    ...(documentPage.document_page_size &&
      isPoint(documentPagePoint) && { document_page_point: documentPagePoint }),
  };
}

/** A drawn region, with what the page says of the place. */
export function regionTarget(answer: unknown, rect: Rect): HtmlRegionTarget {
  if (!isRecord(answer) || !isSize(answer.viewportSize)) throw unclearAnswer();
  return { type: "html_region", viewport_size: answer.viewportSize, rect, ...documentPageOf(answer) };
}

type DocumentPage = Omit<HtmlRegionTarget, "type" | "viewport_size" | "rect">;

function documentPageOf(answer: Record<string, unknown>): DocumentPage {
  const { documentPageNumber, documentPageCount, documentPageSize, documentPageRect } = answer;
  if (!isPositive(documentPageNumber) || !isPositive(documentPageCount)) return {};
  const page = { document_page_number: documentPageNumber, document_page_count: documentPageCount };
  if (!isSize(documentPageSize)) return page;
  return {
    ...page,
    document_page_size: documentPageSize,
    ...(isRect(documentPageRect) && { document_page_rect: documentPageRect }),
  };
}

/** Only what can be sent on: a framed page may put anything into its message. */
function plainElement(element: unknown): Record<string, unknown> {
  const text = isRecord(element) ? JSON.stringify(element) : "";
  if (text === "" || text.length > MAX_ELEMENT_CHARACTERS) throw unclearAnswer();
  return JSON.parse(text);
}

function unclearAnswer(): Error {
  return new Error("The page in the frame gave an answer that can't be used");
}

/** Where the annotated spot lies now. */
export function targetSelection(
  target: HtmlTarget,
  document: PreviewDocumentState | undefined,
): AnnotationSelection {
  const onPage = selectionOnPage(target, document);
  if (onPage) return onPage;
  const rect = viewportRect(target);
  if (rect) return { kind: "region", rect };
  return { kind: "point", point: target.type === "html_element" ? target.point : target.rect };
}

/** The same for spots that move along with the pages of a document. */
export function selectionOnPage(
  target: HtmlTarget,
  document: PreviewDocumentState | undefined,
): AnnotationSelection | undefined {
  const { document_page_number: number, document_page_size: size, document_page_rect: rect } = target;
  const page = document?.pages?.find(({ pageNumber }) => pageNumber === number)?.rect;
  if (!size || !page) return undefined;
  if (rect) {
    const placed = scaleRectToPage(rect, size, page);
    return { kind: "region", rect: { ...placed, x: placed.x + page.x, y: placed.y + page.y } };
  }
  if (target.type !== "html_element" || !target.document_page_point) return undefined;
  const placed = scalePointToPage(target.document_page_point, size, page);
  return { kind: "point", point: { x: placed.x + page.x, y: placed.y + page.y } };
}

/** What a picture of the spot would show; nothing for a mere point. */
export function pictureRect(
  target: HtmlTarget,
  document: PreviewDocumentState | undefined,
): Rect | undefined {
  const onPage = selectionOnPage(target, document);
  return onPage?.kind === "region" ? onPage.rect : viewportRect(target);
}

function viewportRect(target: HtmlTarget): Rect | undefined {
  if (target.type === "html_region") return target.rect;
  const { rect } = target.element;
  return isRect(rect) ? rect : undefined;
}
