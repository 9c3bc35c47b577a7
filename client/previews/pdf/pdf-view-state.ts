import { EMPTY_LAYOUT, type PdfPageLayout } from "./pdf-page-layout";

export interface PdfViewState {
  readonly status: "loading" | "shown" | "failed";
  /** 0 until the document is read. */
  readonly pageCount: number;
  readonly currentPage: number;
  /** Pages are as wide as there is room, or have the size that somebody chose. */
  readonly zoomMode: "fit" | "manual";
  readonly scale: number;
  readonly layout: PdfPageLayout;
}

export const INITIAL_PDF_STATE: PdfViewState = {
  status: "loading",
  pageCount: 0,
  currentPage: 1,
  zoomMode: "fit",
  scale: 1,
  layout: EMPTY_LAYOUT,
};
