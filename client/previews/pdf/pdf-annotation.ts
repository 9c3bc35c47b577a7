import type { PdfPointTarget, PdfRegionTarget } from "../annotations/annotation-target";
import {
  type AnnotationSelection,
  type Size,
  scalePointToPage,
  scaleRectToPage,
} from "../annotations/geometry";

export type PdfTarget = PdfPointTarget | PdfRegionTarget;

interface AnnotatedPage {
  readonly pageNumber: number;
  readonly pageCount: number;
  /** As the page is shown. */
  readonly displaySize: Size;
  readonly scale: number;
}

/** What was marked on a page, in measures that any later zoom can be reckoned from. */
export function pdfTargetOf(selection: AnnotationSelection, page: AnnotatedPage): PdfTarget {
  const { displaySize, scale } = page;
  const pageSize = { width: displaySize.width / scale, height: displaySize.height / scale };
  const place = { page_number: page.pageNumber, page_count: page.pageCount, page_size: pageSize };
  return selection.kind === "point"
    ? { type: "pdf_point", ...place, point: scalePointToPage(selection.point, displaySize, pageSize) }
    : { type: "pdf_region", ...place, rect: scaleRectToPage(selection.rect, displaySize, pageSize) };
}

/** Where a target lies on its page as large as that is shown now. */
export function selectionOfPdfTarget(target: PdfTarget, displaySize: Size): AnnotationSelection {
  const { page_size: pageSize } = target;
  return target.type === "pdf_point"
    ? { kind: "point", point: scalePointToPage(target.point, pageSize, displaySize) }
    : { kind: "region", rect: scaleRectToPage(target.rect, pageSize, displaySize) };
}
