import type { AnnotationTarget as StoredTarget } from "@/api/types";
import type { Point, Rect, Size } from "./geometry";

type PdfPage = {
  /** Counted from 1. */
  readonly page_number: number;
  readonly page_count: number;
  /** At a zoom of 100 %; points and rectangles on the page are measured in it. */
  readonly page_size: Size;
};

export type PdfPointTarget = PdfPage & { readonly type: "pdf_point"; readonly point: Point };
export type PdfRegionTarget = PdfPage & { readonly type: "pdf_region"; readonly rect: Rect };

export type PresentationRegionTarget = {
  readonly type: "presentation_region";
  /** Counted from 0. */
  readonly slide_index: number;
  /** The slide's number as people count. */
  readonly slide_label: string;
  readonly slide_size: Size;
  readonly frame: Rect;
  /** The middle of the frame. */
  readonly anchor_point: Point;
};

type SheetPlace = {
  /** Among the sheets that were read, counted from 0. */
  readonly sheet_index: number;
  readonly sheet_name: string;
};

/** Rows and columns are counted from 1, as the file does. */
export type SpreadsheetCellTarget = SheetPlace & {
  readonly type: "spreadsheet_cell";
  readonly row_number: number;
  readonly column_number: number;
  readonly cell_label: string;
};

export type SpreadsheetRangeTarget = SheetPlace & {
  readonly type: "spreadsheet_range";
  readonly start_row_number: number;
  readonly end_row_number: number;
  readonly start_column_number: number;
  readonly end_column_number: number;
  readonly range_label: string;
};

/** Of documents that are shown page by page, where their frame told it. */
type DocumentPage = {
  readonly document_page_number?: number;
  readonly document_page_count?: number;
  readonly document_page_size?: Size;
  readonly document_page_rect?: Rect;
};

export type HtmlElementTarget = DocumentPage & {
  readonly type: "html_element";
  readonly viewport_size: Size;
  readonly point: Point;
  /** As the framed page describes it. */
  readonly element: Readonly<Record<string, unknown>>;
  readonly document_page_point?: Point;
};

export type HtmlRegionTarget = DocumentPage & {
  readonly type: "html_region";
  readonly viewport_size: Size;
  readonly rect: Rect;
};

export type TextRangeTarget = {
  readonly type: "text_range";
  /** Both lines belong to it; the first is 1. */
  readonly start_line: number;
  readonly end_line: number;
  readonly selected_text: string;
  readonly selected_text_truncated: boolean;
};

/** Where in a file an annotation points. Goes to the service as it is. */
export type AnnotationTarget =
  | PdfPointTarget
  | PdfRegionTarget
  | PresentationRegionTarget
  | SpreadsheetCellTarget
  | SpreadsheetRangeTarget
  | HtmlElementTarget
  | HtmlRegionTarget
  | TextRangeTarget;

/** Narrows the target of an attachment. What is attached to a file was made by its preview. */
export function isTarget<Type extends AnnotationTarget["type"]>(
  target: StoredTarget | AnnotationTarget,
  ...types: readonly Type[]
): target is StoredTarget & Extract<AnnotationTarget, { type: Type }> {
  return types.some((type) => type === target.type);
}
