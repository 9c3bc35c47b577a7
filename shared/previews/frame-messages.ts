/**
 * What the window and a page in a preview frame tell each other. The window asks; the page answers each question once
 * under its `requestId`, and says by itself when its document was scrolled or zoomed. All lengths are pixels of the
 * frame's viewport.
 */
export const FRAME_MESSAGE_SOURCE = "korvel-html-preview-annotation";

export interface FramePoint {
  readonly x: number;
  readonly y: number;
}

export interface FrameSize {
  readonly width: number;
  readonly height: number;
}

export interface FrameRect extends FramePoint, FrameSize {}

/** The page, size and zoom of a document that a frame shows page by page. */
export interface PreviewDocumentState {
  /** Counted from 1. */
  readonly currentPage: number;
  readonly pageCount: number;
  /** A page's width at zoom 1. */
  readonly naturalPageWidth: number;
  /** The factor in force. */
  readonly zoom: number;
  readonly pages?: readonly PreviewDocumentPage[];
}

export interface PreviewDocumentPage {
  readonly pageNumber: number;
  readonly rect: FrameRect;
}

/** The page that a spot lies on. Its point and rect are pixels from the page's corner, at the size given here. */
export interface FrameDocumentSpot {
  readonly documentPageNumber?: number;
  readonly documentPageCount?: number;
  readonly documentPageSize?: FrameSize;
  readonly documentPagePoint?: FramePoint;
  readonly documentPageRect?: FrameRect;
}

/** An element as its page describes it. The page may add what helps to find it again. */
export interface FrameElement {
  readonly rect?: FrameRect;
  readonly selector?: string;
  readonly [detail: string]: unknown;
}

export interface FramePointDescription extends FrameDocumentSpot {
  readonly viewportSize: FrameSize;
  readonly point: FramePoint;
  readonly element: FrameElement;
}

export interface FrameRegionDescription extends Omit<FrameDocumentSpot, "documentPagePoint"> {
  readonly viewportSize: FrameSize;
}

/** The questions of the window to the page in the frame, with their answers. */
export interface FrameRequests {
  "scroll-by": { payload: { delta: { deltaX: number; deltaY: number } }; result: unknown };
  "set-document-zoom": { payload: { zoom: number }; result: PreviewDocumentState };
  /** `top` stays free for a header that floats over the document. */
  "set-document-inset": { payload: { top: number }; result: PreviewDocumentState };
  "describe-hover-point": {
    payload: { point: FramePoint };
    result: { readonly point: FramePoint; readonly rect?: FrameRect };
  };
  "describe-point": { payload: { point: FramePoint }; result: FramePointDescription };
  "viewport-size": { payload: { rect: FrameRect }; result: FrameRegionDescription };
  /** Answers a base64 `data:` address of a PNG, JPEG or WebP picture. */
  "capture-region": { payload: { rect: FrameRect }; result: { readonly screenshotDataUrl: string } };
  "document-metrics": { payload: object; result: PreviewDocumentState };
  "scroll-to-document-page": { payload: { pageNumber: number }; result: PreviewDocumentState };
}

export type FrameRequestType = keyof FrameRequests;

/** Messages that the frame posts back. "document-zoom-input" says that the person zoomed inside the frame. */
export type FrameMessage =
  | {
      readonly source: typeof FRAME_MESSAGE_SOURCE;
      readonly requestId: string;
      readonly type: "result";
      readonly result: unknown;
    }
  | {
      readonly source: typeof FRAME_MESSAGE_SOURCE;
      readonly requestId: string;
      readonly type: "error";
      readonly message: string;
    }
  | {
      readonly source: typeof FRAME_MESSAGE_SOURCE;
      readonly type: "document-state" | "document-zoom-input";
      readonly result: PreviewDocumentState;
    };
